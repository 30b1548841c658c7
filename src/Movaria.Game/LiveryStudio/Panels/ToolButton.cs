namespace Movaria.Game.LiveryStudio.Panels;

/// <summary>A small button with a sign alone; what it does stands in its tooltip.</summary>
internal sealed class ToolButton : ClickControl
{
    private readonly Icon _icon;

    public ToolButton(string name, Symbol symbol, string tooltip, float size = 40)
    {
        (Name, Tooltip, Height, Width) = (name, tooltip, size, size);
        Add(_icon = symbol.Icon(size * 0.54f).Pin(Anchor.Center));
    }

    public bool IsOn
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            _icon.Color = value ? Palette.Ink : Palette.Paper;
            Invalidate();
        }
    }

    public Symbol Symbol
    {
        set => _icon.Kind = value;
    }

    protected override void Paint(Painter painter)
    {
        if (IsOn)
            painter.Fill(LocalBounds, Palette.Signal, Corner.Small, Corner.Lean);
        else
            painter.Fill(LocalBounds, Palette.Paper.WithAlpha((byte)(14 + 26 * Hover.Value)), Corner.Small, Corner.Lean);
        PaintRing(painter, Corner.Small, Corner.Lean);
    }
}
