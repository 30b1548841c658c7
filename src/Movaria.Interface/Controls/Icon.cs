using SkiaSharp;

namespace Movaria.Interface.Controls;

public sealed class Icon : Element
{
    public Icon(Symbol kind, float size = 24, SKColor? color = null)
    {
        Kind = kind;
        Color = color ?? Palette.Paper;
        Width = Height = size;
    }

    public Symbol Kind
    {
        get;
        set
        {
            if (field != value)
            {
                field = value;
                Invalidate();
            }
        }
    }
    public SKColor Color
    {
        get;
        set
        {
            if (field != value)
            {
                field = value;
                Invalidate();
            }
        }
    }

    protected override void Paint(Painter painter) => painter.Icon(Kind, LocalBounds, Color);
}
