using System.Text;
using Silk.NET.OpenGL;

namespace Movaria.Rendering.Gl;

/// <summary>A program built from the embedded shader files, at the latest when it is first used. "//include name" lines are resolved here.</summary>
internal sealed class ShaderProgram(GL gl, string vertex, string fragment, string[] defines) : IDisposable
{
    public const uint FrameBlockBinding = 0;

    private readonly Dictionary<string, int> _locations = [];
    private (string Name, int Unit)[] _samplers = [];
    private readonly Lock _building = new();
    private uint _id;
    private volatile bool _isBuilt;

    /// <summary>Fixes samplers to texture units once, so that drawing only binds textures.</summary>
    public ShaderProgram WithSamplers(params (string Name, int Unit)[] samplers)
    {
        _samplers = samplers;
        return this;
    }

    public void Use()
    {
        Build();
        gl.UseProgram(_id);
    }

    /// <summary>Also on another thread, whose context shares this one's programs.</summary>
    public void Build()
    {
        if (_isBuilt)
            return;
        lock (_building)
            if (!_isBuilt)
                Make();
    }

    private void Make()
    {
        _id = gl.CreateProgram();
        var stages = new[] { Compile(ShaderType.VertexShader, vertex), Compile(ShaderType.FragmentShader, fragment) };
        foreach (var stage in stages)
            gl.AttachShader(_id, stage);
        gl.LinkProgram(_id);
        if (gl.GetProgram(_id, ProgramPropertyARB.LinkStatus) == 0)
            throw new ShaderException($"{vertex}+{fragment}", gl.GetProgramInfoLog(_id));
        foreach (var stage in stages)
        {
            gl.DetachShader(_id, stage); // else the program would hold its sources for ever
            gl.DeleteShader(stage);
        }
        var block = gl.GetUniformBlockIndex(_id, "Frame");
        if (block != uint.MaxValue)
            gl.UniformBlockBinding(_id, block, FrameBlockBinding);
        gl.UseProgram(_id);
        foreach (var (name, unit) in _samplers)
            Set(name, unit);
        _isBuilt = true;
    }

    public int Location(string name)
    {
        if (!_locations.TryGetValue(name, out var location))
            _locations[name] = location = gl.GetUniformLocation(_id, name);
        return location;
    }

    public void Set(string name, int value) => gl.Uniform1(Location(name), value);

    public void Set(string name, float value) => gl.Uniform1(Location(name), value);

    public void Set(string name, Vector2 value) => gl.Uniform2(Location(name), value.X, value.Y);

    public void Set(string name, Vector3 value) => gl.Uniform3(Location(name), value.X, value.Y, value.Z);

    public void Set(string name, Vector4 value) => gl.Uniform4(Location(name), value.X, value.Y, value.Z, value.W);

    public unsafe void Set(string name, Matrix4x4 value) => gl.UniformMatrix4(Location(name), 1, false, (float*)&value);

    public void Dispose() => gl.DeleteProgram(_id);

    private uint Compile(ShaderType type, string name)
    {
        var source = new StringBuilder("#version 410 core\n");
        foreach (var define in defines)
            source.Append("#define ").Append(define).Append(" 1\n");
        Append(source, name + ".glsl");
        var shader = gl.CreateShader(type);
        gl.ShaderSource(shader, source.ToString());
        gl.CompileShader(shader);
        if (gl.GetShader(shader, ShaderParameterName.CompileStatus) == 0)
            throw new ShaderException(name, gl.GetShaderInfoLog(shader));
        return shader;
    }

    internal static void Append(StringBuilder source, string name)
    {
        using var stream = typeof(ShaderProgram).Assembly.GetManifestResourceStream(name) ?? throw new FileNotFoundException($"No shader {name}");
        using var reader = new StreamReader(stream);
        while (reader.ReadLine() is { } line)
        {
            if (line.StartsWith("//include ", StringComparison.Ordinal))
                Append(source, line[10..].Trim());
            else
                source.Append(line).Append('\n');
        }
    }
}
