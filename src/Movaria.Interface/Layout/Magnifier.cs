using SkiaSharp;

namespace Movaria.Interface.Layout;

/// <summary>Shows its content larger or smaller in the same place: the content is laid out in as much less or more room.</summary>
public sealed class Magnifier : Element
{
    private readonly Element _room;

    public Magnifier(Element content) => Add(_room = new Element { content });

    public float Factor
    {
        get => _room.Zoom;
        set
        {
            _room.Zoom = value;
            InvalidateLayout();
        }
    }

    protected override SKSize MeasureContent(SKSize available) => available;

    protected override void ArrangeContent(SKRect inner)
    {
        var size = new SKSize(inner.Width / Factor, inner.Height / Factor);
        _room.Measure(size);
        _room.Arrange(SKRect.Create(inner.MidX - size.Width / 2, inner.MidY - size.Height / 2, size.Width, size.Height));
    }
}
