namespace Movaria.Game.Looks.Customize.Buttons;

/// <summary>One line of a list of categories.</summary>
public abstract class CategoryButton : SelectableButton
{
    private readonly Icon _icon;
    private readonly Label _name;

    protected CategoryButton(string name, Symbol symbol, string title)
    {
        Name = name;
        _icon = symbol.Icon(20);
        _name = new Label(title, TypeScale.Subheading).Shrinking();
        this.High(35).Pad(12, 0).Add(new Row(12) { _icon, _name.Grows() }.Packs(Align.Center));
    }

    protected override void OnStateChanged() =>
        (_icon.Color, _name.Color) = IsSelected ? (Palette.Signal, Palette.Paper) : (Palette.Fog, Palette.Mist);

    protected override void Paint(Painter painter)
    {
        painter.Fill(LocalBounds, Palette.Paper.WithAlpha((byte)((IsSelected ? 26 : 0) + 16 * Hover.Value)), Corner.Small);
        if (IsSelected)
            painter.Fill(LocalBounds with { Right = 3 }, Palette.Signal, 1);
        PaintRing(painter, Corner.Small);
    }
}
