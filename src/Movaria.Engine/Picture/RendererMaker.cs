using Movaria.Engine.Window;
using Movaria.Rendering;

namespace Movaria.Engine.Picture;

/// <summary>Makes the renderer when it is first asked for. After <see cref="Prepare"/> that no longer stops the picture for seconds.</summary>
public sealed class RendererMaker(Display display, Cache cache, Dispatcher dispatcher)
{
    private byte[]? _surfaces;
    private bool _isMade;

    public async Task Prepare()
    {
        if (_isMade || display.Kind == DisplayKind.None)
            return;

        byte[] surfaces = await dispatcher.InBackground(Fetch);
        _surfaces = _isMade ? null : surfaces;
    }

    internal Renderer Make()
    {
        var renderer = new Renderer(display.Gl, () => _surfaces ?? Fetch());
        (_surfaces, _isMade) = (null, true);
        return renderer;
    }

    private byte[] Fetch() => Renderer.FetchSurfaces(cache.Get);
}
