using SkiaSharp;

namespace Movaria.Interface.Controls;

public enum ImageFit
{
    Contain,
    Cover,
}

public sealed class Picture(SKImage? image, ImageFit fit = ImageFit.Contain) : Element
{
    public SKImage? Image
    {
        get;
        set
        {
            field = value;
            Invalidate();
        }
    } = image;

    protected override void Paint(Painter painter)
    {
        if (Image is null)
            return;
        var source = new SKRect(0, 0, Image.Width, Image.Height);
        if (fit == ImageFit.Contain)
            painter.Image(Image, source, LocalBounds.AspectFit(source.Size));
        else
            painter.Image(Image, source.AspectFit(Bounds.Size), LocalBounds);
    }
}
