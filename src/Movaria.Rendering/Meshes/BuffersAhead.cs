using Movaria.Rendering.Materials;
using Silk.NET.OpenGL;

namespace Movaria.Rendering.Meshes;

/// <summary>
/// Fills the vertex buffers of many models on another thread, whose context shares the renderer's, before they are added.
/// Without a graphics card the driver only copies, which takes the main thread a quarter of a second for a city.
/// </summary>
public sealed class BuffersAhead : IDisposable
{
    private readonly GL _gl;
    private readonly (PackedModel Model, Material[] Materials)[] _models;
    private readonly Lock _busy = new();
    private bool _isOver;

    internal BuffersAhead(GL gl, (PackedModel, Material[])[] models) => (_gl, _models) = (gl, models);

    /// <summary>On the other thread.</summary>
    public void Fill()
    {
        var vertexArray = _gl.GenVertexArray();
        _gl.BindVertexArray(vertexArray);
        foreach (var (model, materials) in _models)
        {
            lock (_busy)
            {
                if (_isOver)
                    break;
                model.Ready ??= [.. model.Levels.Select(level => new MeshBuffers(_gl, level, materials))];
            }
        }

        _gl.DeleteVertexArray(vertexArray);
    }

    /// <summary>Frees the buffers of models that nobody has added, also while others are being filled.</summary>
    public void Dispose()
    {
        lock (_busy)
        {
            _isOver = true;
            foreach (var (model, _) in _models)
            foreach (var buffers in model.TakeReady() ?? [])
                buffers.Dispose();
        }
    }
}
