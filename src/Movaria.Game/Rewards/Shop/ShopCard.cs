namespace Movaria.Game.Rewards.Shop;

/// <summary>Something in the shop: its picture, what it is, and the button that gets it.</summary>
internal sealed class ShopCard : Panel
{
    public ShopCard(Element sign, Element title, string? note, Button get)
        : base(PanelLook.Solid)
    {
        Tint = Palette.Ink.WithAlpha(170);
        Add(
            new Column(Space.M)
            {
                new Element { sign.Pin(Anchor.Center) }.High(110),
                title,
                note is null ? null : new Label(note, TypeScale.Small, Palette.Mist).Centered().Wraps(),
                new Element().Grows(),
                get,
            }
        );
        this.Pad(Space.L, 20);
    }
}
