using SkiaSharp;

namespace Movaria.Game.Menus.Parts;

/// <summary>
/// A picture from the content that fills its place. It is read in the background and cut to just that many pixels:
/// handing a whole one to the graphics card would hold up the frame, for a thumbnail as for a backdrop.
/// </summary>
/// <param name="address">Without ".jpg".</param>
public sealed class Photograph(string address) : Element
{
    private readonly GameHost _game = GameHost.Current;
    private AnimatedValue? _arrival;
    private SKImage? _image;
    private SKSizeI _madeFor;
    private bool _isReading;

    private SKSizeI PixelsWanted =>
        Root is { } root ? new((int)MathF.Ceiling(Bounds.Width * root.Scale), (int)MathF.Ceiling(Bounds.Height * root.Scale)) : default;

    protected override void OnDetached()
    {
        _image?.Dispose();
        (_image, _madeFor) = (null, default);
        _arrival?.Jump(0);
    }

    protected override void OnAttached() => InvalidateLayout();

    protected override void ArrangeContent(SKRect inner) => Refresh();

    protected override void Paint(Painter painter)
    {
        // A window that grows evenly changes the pixels, but not the layout.
        Refresh();
        if (_image is not null)
            painter.Photo(_image, LocalBounds, _arrival!.Value);
    }

    private static SKImage Read(string path, SKSizeI size)
    {
        using var pixels = SKBitmap.Decode(path) ?? throw new InvalidDataException($"{path} is no picture.");
        pixels.SetImmutable();
        using var whole = SKImage.FromBitmap(pixels);
        var part = SKRect.Create(whole.Width, whole.Height).AspectFit(size);
        float zoom = Math.Min(1, part.Width / size.Width);
        var info = new SKImageInfo(
            Math.Max(1, (int)(size.Width * zoom)),
            Math.Max(1, (int)(size.Height * zoom)),
            SKColorType.Rgba8888,
            SKAlphaType.Opaque
        );
        using var surface = SKSurface.Create(info);
        surface.Canvas.DrawImage(whole, part, info.Rect, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
        return surface.Snapshot();
    }

    private void Refresh()
    {
        if (!_isReading && PixelsWanted is { Width: > 0, Height: > 0 } size && size != _madeFor)
            Show(size).Forget();
    }

    private async Task Show(SKSizeI size)
    {
        _isReading = true;
        string path = Path.Combine(_game.Get<GameOptions>().ContentFolder, address + ".jpg");
        var image = await _game.Dispatcher.InBackground(() => Read(path, size));
        _isReading = false;
        _image?.Dispose();
        (_image, _madeFor) = (image, size);
        if (Root is null)
        {
            OnDetached();
            return;
        }

        (_arrival ??= new AnimatedValue(this, 0)).To(1, Tempo.Panel);
        Invalidate();
    }
}
