using Movaria.Game.Core;
using Movaria.Game.Texts;

namespace Movaria.Game.Looks.Customize.Buttons;

/// <summary>A category.</summary>
public sealed class CarPartButton : SelectableButton
{
    private readonly Icon _icon;
    private readonly Label _name;

    public CarPartButton(string anchorName, Messenger messenger)
    {
        Name = AnchorId = anchorName;
        _icon = CustomizationAnchorsDisplayData.SymbolOf(anchorName).Icon(20);
        _name = new Label(Localized.Text(CustomizationAnchorsDisplayData.NameKeyOf(anchorName)), TypeScale.Subheading).Shrinking();
        this.High(35).Pad(12, 0).Add(new Row(12) { _icon, _name.Grows() }.Packs(Align.Center));
        Clicked += () => messenger.Publish(Topics.Customization.ANCHOR_PRESSED, anchorName);
    }

    public string AnchorId { get; }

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
