/*
 * Lays out and paints one tile in the row of choices: a picture on top, a title under it and a tag
 * line at the bottom. The constructor builds this layout once; a derived tile fills in what
 * changes from its Refresh, as UIMiniVisualTuning does with the picture and the tag.
 * CustomizationPartsController calls Refresh when it spawns the tiles and again on demand, so it
 * must bear repeating.
 */
using Movaria.Game.Economy;
using Movaria.Game.Menus.Parts;
using Movaria.Game.Texts;
using SkiaSharp;

namespace Movaria.Game.Looks.Customize.Buttons;

/// <summary>One choice of a category: its picture, its name, and its price or that it is the player's.</summary>
public abstract class SelectableTile : SelectableButton
{
    public const float TileWidth = 140,
        TileHeight = 132,
        PictureHeight = 80;

    private static readonly Brush Spot = Brush.Radial(Palette.Paper.WithAlpha(34), Palette.Paper.WithAlpha(0));

    /// <summary>
    /// Shared by the Show methods; each clears it first, so the last call decides what the tile
    /// says.
    /// </summary>
    private readonly Row _tag = new(Space.Xs) { Align = Align.Center };

    protected SelectableTile(string title)
    {
        this.Size(TileWidth, TileHeight);
        Add(Picture.High(PictureHeight).Pin(Anchor.TopEdge, left: 2, top: Space.Xs, right: 2));
        Add(
            new Column { new Label(title, TypeScale.Subheading).Shrinking(), _tag.High(18) }.Pin(
                Anchor.BottomEdge,
                left: 10,
                right: 10,
                bottom: Space.S
            )
        );
    }

    protected Picture Picture { get; } = new(null);

    /// <summary>Stands in for a picture.</summary>
    protected Symbol? Sign { get; init; }

    protected virtual SKColor SignColor => Palette.Fog;

    /// <summary>Looks at the car and the inventory again.</summary>
    public abstract void Refresh();

    /// <param name="fittedKey">What it is called when it is on.</param>
    protected void ShowOwned(bool isFitted, string fittedKey = "PART_IS_FITTED")
    {
        _tag.Clear();
        var color = isFitted ? Palette.Signal : Palette.Mist;
        _tag.Holding(
            isFitted ? Symbol.Check.Icon(15, color) : null,
            new Label(Localized.Text(isFitted ? fittedKey : "PART_IS_OWNED"), TypeScale.Label, color).Shrinking().Grows()
        );
    }

    protected void ShowLocked()
    {
        _tag.Clear();
        _tag.Holding(Symbol.Lock.Icon(15, Palette.Mist));
    }

    /// <summary>
    /// The tag is cleared before the currency is checked, so an item without one ends with an empty
    /// tag and not with the previous line.
    /// </summary>
    protected void ShowPrice(string itemId)
    {
        _tag.Clear();
        var economy = GameEconomyManager.Instance;
        if (economy.GetCurrencyType(itemId) is null)
            return;

        string price = PriceFormatter.FormatPrice(economy.GetPriceData(itemId).Price, GameHost.Current.Get<Strings>());
        _tag.Add(new PriceTag(itemId, price, 16, Palette.Paper, Palette.Brake));
    }

    protected override void Paint(Painter painter)
    {
        var picture = SKRect.Create(0, Space.Xs, Bounds.Width, PictureHeight);
        painter.Fill(LocalBounds, Palette.Asphalt.WithAlpha(235), Corner.Medium);
        // The two shares add up: selection gives alpha 14 and a Hover.Value of 1 another 14, so a
        // selected tile then has 28 and an idle one 0.
        painter.Fill(LocalBounds, Palette.Paper.WithAlpha((byte)((IsSelected ? 14 : 0) + 14 * Hover.Value)), Corner.Medium);
        painter.Fill(picture, Spot);
        // The sign loses 12 above and below, which leaves 56 of the picture's 80. Sign alone
        // decides; Picture is not asked for an image.
        if (Sign is { } sign)
            painter.Icon(sign, SKRect.Inflate(picture, 0, -12), SignColor);
        painter.Outline(LocalBounds, IsSelected ? Palette.Signal : Palette.Hairline, IsSelected ? 2 : 1, Corner.Medium);
        PaintRing(painter, Corner.Medium);
    }
}
