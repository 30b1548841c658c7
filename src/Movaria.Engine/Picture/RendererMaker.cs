using Movaria.Engine.Window;
using Movaria.Rendering;
using Movaria.Rendering.Gl;

namespace Movaria.Engine.Picture;

/// <summary>
/// Creates the renderer. <see cref="Prepare"/> spreads compiling its shaders and uploading its textures over many
/// frames; otherwise the first frame would take seconds.
/// </summary>
public sealed class RendererMaker(Display display, Cache cache, GameHost game, Messenger messenger) : IDisposable
{
    private readonly List<SecondContext> _contexts = [];
    private Renderer? _renderer;
    private Task? _preparing;

    /// <summary>Begins at the first call; the game goes on meanwhile. If preparing fails, the game ends: there would never be a picture.</summary>
    public Task Prepare() => _preparing ??= display.IsEverSeen ? PrepareOrFail(Make()) : Task.CompletedTask;

    void IDisposable.Dispose() => EndContexts();

    /// <summary>
    /// Has other threads do what takes the driver long, such as copying a city. Only without a graphics card: with one
    /// this does nothing, and the caller does it between the frames.
    /// </summary>
    /// <param name="prepare">Called on this thread, if at all. It answers the work, in parts that each get a thread.</param>
    public Task Beside(Func<IReadOnlyList<Action>> prepare) => IsSlow ? Task.WhenAll(prepare().Select(RunBeside)) : Task.CompletedTask;

    /// <summary>How much of what is painted once on each machine is there, and its size.</summary>
    public (float Share, long Bytes) PaintedSurfaces => display.IsEverSeen ? Make().PaintedSurfaces : (1, 0);

    internal Renderer Make()
    {
        if (_renderer is not null)
            return _renderer;

        // Other threads may still compile its shaders when the player quits. The driver crashes if these are deleted meanwhile, so
        // the threads must end before the renderer is disposed.
        messenger.Subscribe(GameHost.Quitting, EndContexts);
        // A window without a GPU shows the plain look.
        bool hasRelief = display.Kind != DisplayKind.Window || !GraphicsCard.IsMissing(display.Gl);
        return _renderer = new Renderer(display.Gl, cache.Open) { HasRelief = hasRelief };
    }

    private bool IsSlow => display is { IsEverSeen: true, Kind: not DisplayKind.None } && GraphicsCard.IsMissing(display.Gl);

    private async Task PrepareOrFail(Renderer renderer)
    {
        try
        {
            await PrepareInPieces(renderer);
        }
        catch (Exception failure) when (failure is not OperationCanceledException)
        {
            game.Fail(failure);
            throw;
        }
    }

    private async Task PrepareInPieces(Renderer renderer)
    {
        // A GPU takes the textures between two frames. Without one all of this takes a second, so other threads do it.
        var (compiler, uploader) = IsSlow ? (NewContext(), NewContext()) : default;
        var shaders = game.Dispatcher.InBackground(() => compiler?.TryRun(renderer.PrepareAll));
        var surfaces = game.Dispatcher.InBackground(() =>
        {
            renderer.FetchSurfaces();
            uploader?.TryRun(renderer.FinishSurfaces);
        });
        // Whatever the other threads have done costs nothing here.
        await shaders;
        End(compiler);
        await Wait.Spread(renderer.CompileShaders());
        await surfaces;
        End(uploader);
        await Wait.Spread(renderer.UploadSurfaces());
    }

    private async Task RunBeside(Action work)
    {
        var context = NewContext();
        try
        {
            await game.Dispatcher.InBackground(() => context.TryRun(work));
        }
        catch (Exception fault)
        {
            // What is missing is done between the frames, as with a graphics card.
            game.Log.Warning($"Preparing beside the game failed: {fault}");
        }
        finally
        {
            End(context);
        }
    }

    private void EndContexts() => _contexts.ToList().ForEach(End);

    private SecondContext NewContext()
    {
        var context = new SecondContext(display);
        _contexts.Add(context);
        return context;
    }

    private void End(SecondContext? context)
    {
        if (context is not null && _contexts.Remove(context))
            context.Dispose();
    }
}
