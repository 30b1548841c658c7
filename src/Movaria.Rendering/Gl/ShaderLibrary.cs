using Silk.NET.OpenGL;

namespace Movaria.Rendering.Gl;

/// <summary>Owns all programs of a renderer, so that they can be compiled ahead, one at a time.</summary>
internal sealed class ShaderLibrary(GL gl) : IDisposable
{
    private readonly List<ShaderProgram> _programs = [];

    public IReadOnlyList<ShaderProgram> Programs => _programs;

    public ShaderProgram Add(string vertex, string fragment, params string[] defines)
    {
        _programs.Add(new ShaderProgram(gl, vertex, fragment, defines));
        return _programs[^1];
    }

    public void Dispose() => _programs.ForEach(program => program.Dispose());
}
