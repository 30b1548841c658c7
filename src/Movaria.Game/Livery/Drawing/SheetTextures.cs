using Movaria.Rendering;
using Movaria.Rendering.Gl;

namespace Movaria.Game.Livery.Drawing;

/// <summary>Textures for liveries. Making one can take longer than a frame, so the last one given back is kept for the next car.</summary>
public sealed class SheetTextures(Renderer renderer)
{
    private GpuTexture? _spare;

    public GpuTexture Take(int size)
    {
        if (_spare?.Width != size)
            return renderer.CreateTexture(size);

        var texture = _spare;
        _spare = null;
        return texture;
    }

    public void GiveBack(GpuTexture texture)
    {
        Clear();
        _spare = texture;
    }

    public void Clear()
    {
        _spare?.Dispose();
        _spare = null;
    }
}
