using System.Runtime.InteropServices;
using System.Text.RegularExpressions;
using Movaria.Rendering;
using Movaria.Rendering.Gl;
using Movaria.Rendering.Lighting;
using Movaria.Rendering.Meshes;
using Movaria.Rendering.Post;
using Movaria.Rendering.Scene;
using Silk.NET.OpenGL;

namespace Movaria.World.Tests;

/// <summary>OpenGL refuses to draw with a program that has two kinds of sampler on one texture unit, and some drivers crash.</summary>
public sealed unsafe partial class ShaderUnitsTests
{
    private static readonly List<Program> _programs = [];
    private static Program? _used;

    [Fact]
    public void NoProgramHasTwoKindsOfSamplerOnOneUnit()
    {
        var gl = GL.GetApi(name =>
            name switch
            {
                "glCreateProgram" => (nint)(delegate* unmanaged<uint>)&CreateProgram,
                "glShaderSource" => (nint)(delegate* unmanaged<uint, int, byte**, int*, void>)&TakeSource,
                "glGetUniformLocation" => (nint)(delegate* unmanaged<uint, byte*, int>)&Locate,
                "glUseProgram" => (nint)(delegate* unmanaged<uint, void>)&UseProgram,
                "glUniform1i" => (nint)(delegate* unmanaged<int, int, void>)&SetNumber,
                _ => BlindGl.FindFunction(name),
            }
        );
        using var renderer = new Renderer(gl, (_, _, _) => Stream.Null);
        foreach (var _ in renderer.CompileShaders()) { }
        DrawTunnelThenHall(renderer);

        Assert.All(_programs, program => Assert.Empty(program.Clashes()));
        Assert.Contains(_programs, program => program.Has("ROOFED"));
        Assert.Contains(_programs, program => program.Has("INDOORS"));
        Assert.DoesNotContain(_programs, program => program.Has("ROOFED") && program.Has("INDOORS"));
    }

    /// <summary>In the plain look, which compiles a program for each mixture of traits that it meets.</summary>
    private static void DrawTunnelThenHall(Renderer renderer)
    {
        using var view = renderer.CreateView(64, 64, ViewKind.Plain);
        var mesh = new MeshData();
        for (int i = 0; i < 3; i++)
            mesh.AddVertex(new(i, i % 2, 5), -Vector3.UnitZ);
        mesh.Part("Asphalt").Indices.AddRange([0, 1, 2]);
        renderer.Add(renderer.AddModel(mesh), Matrix4x4.Identity);
        renderer.Add(new LocalLight { IsUnderRoof = true });
        renderer.Render(new Camera(Vector3.Zero, Vector3.UnitZ), view);
        renderer.Environment.Room = new RoomLight(new(-9), new(9));
        renderer.Render(new Camera(Vector3.Zero, Vector3.UnitZ), view);
    }

    [UnmanagedCallersOnly]
    private static uint CreateProgram()
    {
        _programs.Add(new Program());
        return (uint)_programs.Count;
    }

    /// <summary>A program's shaders are compiled right after it has been created.</summary>
    [UnmanagedCallersOnly]
    private static void TakeSource(uint shader, int count, byte** parts, int* lengths) =>
        _programs[^1].Source += Marshal.PtrToStringUTF8((nint)parts[0]);

    [UnmanagedCallersOnly]
    private static int Locate(uint program, byte* name)
    {
        var names = _programs[(int)program - 1].Names;
        names.Add(Marshal.PtrToStringUTF8((nint)name)!);
        return names.Count - 1;
    }

    [UnmanagedCallersOnly]
    private static void UseProgram(uint program) => _used = program == 0 ? null : _programs[(int)program - 1];

    [UnmanagedCallersOnly]
    private static void SetNumber(int location, int value) => _used!.Numbers[_used.Names[location]] = value;

    [GeneratedRegex(@"^uniform (\w*sampler\w*) ([^;]+);", RegexOptions.Multiline)]
    private static partial Regex Samplers();

    private sealed class Program
    {
        public string Source { get; set; } = "";
        public List<string> Names { get; } = [];
        public Dictionary<string, int> Numbers { get; } = [];

        public bool Has(string trait) => Source.Contains($"#define {trait} 1\n");

        /// <summary>Counts all samplers that are declared, also those that only other traits use.</summary>
        public IEnumerable<string> Clashes() =>
            from line in Samplers().Matches(Source)
            from name in line.Groups[2].Value.Split(',', StringSplitOptions.TrimEntries)
            group (Kind: line.Groups[1].Value, Name: name) by Numbers.GetValueOrDefault(name) into unit
            where unit.DistinctBy(sampler => sampler.Kind).Count() > 1
            select $"{unit.Key}: {string.Join(", ", unit.Distinct())}";
    }
}
