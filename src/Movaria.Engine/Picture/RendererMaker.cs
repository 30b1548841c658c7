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
    private readonly List<SecondContext> _contexts = [];
    private Renderer? _renderer;
    private Task? _preparing;

    /// <summary>Begins at the first call; the game goes on meanwhile.</summary>
    public Task Prepare() => _preparing ??= display.IsEverSeen ? PrepareInPieces(Make()) : Task.CompletedTask;

    void IDisposable.Dispose() => EndContexts();

    /// <summary>How much of what is painted once on each machine is there, and its size.</summary>
    public (float Share, long Bytes) PaintedSurfaces => display.IsEverSeen ? Make().PaintedSurfaces : (1, 0);

    // A window without a GPU shows the plain look.
    internal Renderer Make() =>
        _renderer ??= new Renderer(display.Gl, cache.Open) { HasRelief = display.Kind != DisplayKind.Window || !GraphicsCard.IsMissing(display.Gl) };

    private async Task PrepareInPieces(Renderer renderer)
    {
        // A GPU takes the textures between two frames. Without one all of this takes a second, so other threads do it.
        var isSlow = display.Kind != DisplayKind.None && GraphicsCard.IsMissing(display.Gl);
        var (compiler, uploader) = isSlow ? (NewContext(), NewContext()) : default;
        var shaders = dispatcher.InBackground(() => compiler?.TryRun(renderer.PrepareAll));
        var surfaces = dispatcher.InBackground(() =>
        {
            renderer.FetchSurfaces();
            uploader?.TryRun(renderer.FinishSurfaces);
        });
        // Whatever the other threads have done costs nothing here.
        await shaders;
        await Wait.Spread(renderer.CompileShaders());
        await surfaces;
        EndContexts();
        await Wait.Spread(renderer.UploadSurfaces());
    }

    private SecondContext NewContext()
    {
        var context = new SecondContext(display);
        _contexts.Add(context);
        return context;
    }

    private void EndContexts()
    {
        _contexts.ForEach(context => context.Dispose());
        _contexts.Clear();
    }
}
