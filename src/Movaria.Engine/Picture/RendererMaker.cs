using Movaria.Engine.Window;
using Movaria.Rendering;
using Movaria.Rendering.Gl;

namespace Movaria.Engine.Picture;

/// <summary>
/// Creates the renderer. <see cref="Prepare"/> spreads compiling its shaders and uploading its textures over many
/// frames; otherwise the first frame would take seconds.
/// </summary>
public sealed class RendererMaker(Display display, Cache cache, Dispatcher dispatcher) : IDisposable
{
    private Renderer? _renderer;
    private Task? _preparing;
    private SecondContext? _uploader;

    /// <summary>Begins at the first call; the game goes on meanwhile.</summary>
    public Task Prepare() => _preparing ??= display.IsEverSeen ? PrepareInPieces(Make()) : Task.CompletedTask;

    void IDisposable.Dispose() => EndUploader();

    /// <summary>How much of what is painted once on each machine is there, and its size.</summary>
    public (float Share, long Bytes) PaintedSurfaces => display.IsEverSeen ? Make().PaintedSurfaces : (1, 0);

    // A window without a GPU shows the plain look.
    internal Renderer Make() =>
        _renderer ??= new Renderer(display.Gl, cache.Open) { HasRelief = display.Kind != DisplayKind.Window || !GraphicsCard.IsMissing(display.Gl) };

    private async Task PrepareInPieces(Renderer renderer)
    {
        // A GPU takes the textures between two frames. Without one that takes half a second, so another thread does it.
        var uploader = _uploader = display.Kind != DisplayKind.None && GraphicsCard.IsMissing(display.Gl) ? new SecondContext(display) : null;
        var surfaces = dispatcher.InBackground(() =>
        {
            renderer.FetchSurfaces();
            uploader?.TryRun(renderer.FinishSurfaces);
        });
        await Wait.Spread(renderer.CompileShaders());
        await surfaces;
        EndUploader();
        await Wait.Spread(renderer.UploadSurfaces());
    }

    private void EndUploader()
    {
        _uploader?.Dispose();
        _uploader = null;
    }
}
