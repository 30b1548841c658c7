using System.Runtime.InteropServices;
using Silk.NET.OpenGL;
using SkiaSharp;

namespace Movaria.Interface.Rendering;

/// <summary>A small shader program with its uniforms looked up once.</summary>
internal sealed class GlProgram : IDisposable
{
    private readonly GL _gl;
    private readonly uint _id;
    private readonly Dictionary<string, int> _uniforms = [];

    public GlProgram(GL gl, string vertex, string fragment)
    {
        _gl = gl;
        _id = gl.CreateProgram();
        var shaders = new[] { Compile(ShaderType.VertexShader, vertex), Compile(ShaderType.FragmentShader, fragment) };
        foreach (var shader in shaders)
            gl.AttachShader(_id, shader);
        gl.LinkProgram(_id);
        if (gl.GetProgram(_id, ProgramPropertyARB.LinkStatus) == 0)
            throw new InvalidOperationException(gl.GetProgramInfoLog(_id));
        foreach (var shader in shaders)
            gl.DeleteShader(shader);
    }

    public void Use() => _gl.UseProgram(_id);

    public void Set(string name, float x, float y, float z, float w) => _gl.Uniform4(Location(name), x, y, z, w);

    public void Set(string name, float x, float y) => _gl.Uniform2(Location(name), x, y);

    public void Set(string name, ReadOnlySpan<Vector4> array) =>
        _gl.Uniform4(Location(name), (uint)array.Length, MemoryMarshal.Cast<Vector4, float>(array));

    public void Set(string name, SKRect rect, float scale) => Set(name, rect.Left * scale, rect.Top * scale, rect.Width * scale, rect.Height * scale);

    public void Dispose() => _gl.DeleteProgram(_id);

    private int Location(string name)
    {
        if (!_uniforms.TryGetValue(name, out var location))
            _uniforms[name] = location = _gl.GetUniformLocation(_id, name);
        return location;
    }

    private uint Compile(ShaderType type, string source)
    {
        var shader = _gl.CreateShader(type);
        _gl.ShaderSource(shader, source);
        _gl.CompileShader(shader);
        if (_gl.GetShader(shader, ShaderParameterName.CompileStatus) == 0)
            throw new InvalidOperationException(_gl.GetShaderInfoLog(shader));
        return shader;
    }
}
