using Movaria.Game.Economy;
using Movaria.Game.Livery.Layers;
using Movaria.Game.LiveryStudio.Editing;
using Movaria.Game.Menus.Parts;

namespace Movaria.Game.LiveryStudio.Panels;

/// <summary>One decal of the catalogue, with its price.</summary>
internal sealed class SelectDecal : ClickControl
{
    public SelectDecal(Decal decal)
    {
        (Decal, Name, Height) = (decal, decal.Name, 82);
        Add(new DecalIcon(decal.Outline, Palette.Paper).Pin(Anchor.Fill, left: 10, top: 8, right: 10, bottom: 26));
        var price = GameEconomyManager.Instance.GetPriceData(decal.Name);
        if (price.Price > 0)
            Add(
                new PriceTag(decal.Name, LiveryPricing.FormatTextLayerPriceLabel(price.Price), 13, Palette.Mist, Palette.Brake)
                    .High(18)
                    .Pin(Anchor.Bottom, bottom: 4)
            );
    }

    public Decal Decal { get; }

    public bool IsChosen
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            Invalidate();
        }
    }

    protected override void Paint(Painter painter)
    {
        painter.Fill(LocalBounds, Palette.Paper.WithAlpha((byte)((IsChosen ? 30 : 12) + 16 * Hover.Value)), Corner.Small);
        painter.Outline(LocalBounds, IsChosen ? Palette.Signal : Palette.Hairline, IsChosen ? 2 : 1, Corner.Small);
        PaintRing(painter, Corner.Small);
    }
}
