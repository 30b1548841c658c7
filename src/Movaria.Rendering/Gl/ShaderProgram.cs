using System.Text;
using Silk.NET.OpenGL;

namespace Movaria.Rendering.Gl;

/// <summary>A program built from the embedded shader files. "//include name" lines are resolved here.</summary>
internal sealed class ShaderProgram : IDisposable
{
    public const uint FrameBlockBinding = 0;

    private readonly GL _gl;
    private readonly uint _id;
    private readonly Dictionary<string, int> _locations = [];

    public ShaderProgram(GL gl, string vertex, string fragment, params string[] defines)
    {
        _gl = gl;
        _id = gl.CreateProgram();
        var stages = new[] { Compile(ShaderType.VertexShader, vertex, defines), Compile(ShaderType.FragmentShader, fragment, defines) };
        foreach (var stage in stages)
            gl.AttachShader(_id, stage);
        gl.LinkProgram(_id);
        if (gl.GetProgram(_id, ProgramPropertyARB.LinkStatus) == 0)
            throw new InvalidOperationException($"{vertex}+{fragment}: {gl.GetProgramInfoLog(_id)}");
        foreach (var stage in stages)
            gl.DeleteShader(stage);
        var block = gl.GetUniformBlockIndex(_id, "Frame");
        if (block != uint.MaxValue)
            gl.UniformBlockBinding(_id, block, FrameBlockBinding);
    }

    public void Use() => _gl.UseProgram(_id);

    /// <summary>Fixes samplers to texture units once, so that drawing only binds textures.</summary>
    public ShaderProgram WithSamplers(params (string Name, int Unit)[] samplers)
    {
        Use();
        foreach (var (name, unit) in samplers)
            Set(name, unit);
        return this;
    }

    public int Location(string name)
    {
        if (!_locations.TryGetValue(name, out var location))
            _locations[name] = location = _gl.GetUniformLocation(_id, name);
        return location;
    }

    public void Set(string name, int value) => _gl.Uniform1(Location(name), value);

    public void Set(string name, float value) => _gl.Uniform1(Location(name), value);

    public void Set(string name, Vector2 value) => _gl.Uniform2(Location(name), value.X, value.Y);

    public void Set(string name, Vector3 value) => _gl.Uniform3(Location(name), value.X, value.Y, value.Z);

    public void Set(string name, Vector4 value) => _gl.Uniform4(Location(name), value.X, value.Y, value.Z, value.W);

    public unsafe void Set(string name, Matrix4x4 value) => _gl.UniformMatrix4(Location(name), 1, false, (float*)&value);

    public void Dispose() => _gl.DeleteProgram(_id);

    private uint Compile(ShaderType type, string name, string[] defines)
    {
        var source = new StringBuilder("#version 410 core\n");
        foreach (var define in defines)
            source.Append("#define ").Append(define).Append(" 1\n");
        Append(source, name);
        var shader = _gl.CreateShader(type);
        _gl.ShaderSource(shader, source.ToString());
        _gl.CompileShader(shader);
        if (_gl.GetShader(shader, ShaderParameterName.CompileStatus) == 0)
            throw new InvalidOperationException($"{name}: {_gl.GetShaderInfoLog(shader)}");
        return shader;
    }

    private static void Append(StringBuilder source, string name)
    {
        using var stream = typeof(ShaderProgram).Assembly.GetManifestResourceStream(name + ".glsl")
            ?? throw new FileNotFoundException($"No shader {name}");
        using var reader = new StreamReader(stream);
        while (reader.ReadLine() is { } line)
        {
            if (line.StartsWith("//include "))
                Append(source, line[10..].Trim().Replace(".glsl", ""));
            else
                source.Append(line).Append('\n');
        }
    }
}
