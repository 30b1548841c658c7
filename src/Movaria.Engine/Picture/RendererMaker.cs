using Movaria.Engine.Window;
using Movaria.Rendering;

namespace Movaria.Engine.Picture;

/// <summary>Makes the renderer. After <see cref="Prepare"/> its first picture no longer stops the game for seconds.</summary>
public sealed class RendererMaker(Display display, Cache cache, Dispatcher dispatcher)
{
    private Renderer? _renderer;
    private Task? _preparing;

    /// <summary>Begins at the first call; the game goes on meanwhile.</summary>
    public Task Prepare() => _preparing ??= display.IsEverSeen ? PrepareInPieces(Make()) : Task.CompletedTask;

    internal Renderer Make() => _renderer ??= new Renderer(display.Gl, cache.Open);

    private async Task PrepareInPieces(Renderer renderer)
    {
        var surfaces = dispatcher.InBackground(renderer.FetchSurfaces);
        await Wait.Spread(renderer.CompileShaders());
        await surfaces;
        await Wait.Spread(renderer.UploadSurfaces());
    }
}
