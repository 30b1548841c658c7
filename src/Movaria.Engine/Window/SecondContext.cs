using SDL;
using static SDL.SDL3;

namespace Movaria.Engine.Window;

/// <summary>
/// A second OpenGL context that shares the display's textures, so that another thread can upload them. Create and
/// dispose it on the main thread.
/// </summary>
internal sealed unsafe class SecondContext : IDisposable
{
    private readonly Display _display;
    private readonly Lock _inUse = new();

    // A window's surface serves one thread at a time.
    private readonly SDL_Window* _window = SDL_CreateWindow("", 1, 1, SDL_WindowFlags.SDL_WINDOW_OPENGL | SDL_WindowFlags.SDL_WINDOW_HIDDEN);
    private SDL_GLContextState* _context;

    public SecondContext(Display display)
    {
        _display = display;
        var first = SDL_GL_GetCurrentContext();
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_SHARE_WITH_CURRENT_CONTEXT, 1);
        _context = SDL_GL_CreateContext(_window);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_SHARE_WITH_CURRENT_CONTEXT, 0);
        SDL_GL_MakeCurrent(display.Handle, first);
    }

    /// <summary>Waits for the work, so call it in the background. If the driver grants no second context, nothing is done.</summary>
    /// <remarks>
    /// The work gets a thread that ends with it. The driver cleans up after every thread that has used it, and would crash
    /// doing so for one of the pool, which may end after the display is gone.
    /// </remarks>
    public void TryRun(Action work) => Task.Factory.StartNew(() => RunHere(work), TaskCreationOptions.LongRunning).GetAwaiter().GetResult();

    private void RunHere(Action work)
    {
        lock (_inUse)
        {
            if (_context is null || !SDL_GL_MakeCurrent(_window, _context))
                return;

            try
            {
                work();
                _display.Gl.Finish();
                _display.Complaints?.Ask("uploading");
            }
            finally
            {
                SDL_GL_MakeCurrent(_window, null);
            }
        }
    }

    public void Dispose()
    {
        lock (_inUse)
        {
            SDL_GL_DestroyContext(_context);
            SDL_DestroyWindow(_window);
            _context = null;
        }
    }
}
