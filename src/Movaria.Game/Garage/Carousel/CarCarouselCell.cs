/*
 * Draws one entry of the carousel and reports a click on it. The constructor lays out everything
 * but the picture, which CarCarouselView requests through AskForIcon once the cell is in view;
 * until ShowIcon gets it, a faint symbol of the car's category stands in. A click only publishes
 * the entry id. The cell becomes the chosen one when CarCarouselView.SelectCar sets IsChosen.
 */
using Movaria.Game.Cars;
using Movaria.Game.Cars.Ownership;
using Movaria.Game.Economy;
using Movaria.Game.Menus.Maps;
using Movaria.Game.Menus.Parts;
using Movaria.Game.Texts;
using SkiaSharp;

namespace Movaria.Game.Garage.Carousel;

/// <summary>One car of the carousel: its picture, its name, and its price unless it is the player's.</summary>
internal sealed class CarCarouselCell : ClickControl
{
    public const float CellWidth = 204;

    private readonly GameHost _game = GameHost.Current;
    private readonly GarageCarEntry _entry;
    private readonly Picture _icon = new(null) { Opacity = 0 };
    private readonly Icon _standIn;

    private readonly Badge? _newLabel;
    private bool _hasAskedForIcon;

    /// <param name="opensCategory">In a list of several categories the prices begin anew with each, so its first car says which it is.</param>
    public CarCarouselCell(Strings strings, GarageCarEntry entry, bool opensCategory)
    {
        var category = CarsManager.Instance.GetCarCategory(entry.baseCarId);
        _standIn = SymbolOf(category).Icon(84, Palette.Paper.WithAlpha(40));
        (_entry, Name, Width, Height) = (entry, $"Car_{entry.entryId}", CellWidth, 114);
        if (_game.Get<NewItemsHolder>().DisplayNewCarLabel(entry.entryId))
            _newLabel = new Badge(strings.Get("NEW_LABEL")).Pin(Anchor.TopLeft, left: 10, top: opensCategory ? 26 : 8);

        var foot = new Row(Space.Xs) { new Label(entry.displayName, TypeScale.Subheading).Shrinking().Grows() }.Packs(Align.Center);
        // An owned car shows a spray can for a custom instance and a key otherwise. PriceOf gives
        // null for a car without a price, and then, as for a daily reward car, the foot holds just
        // the name.
        if (entry.isOwned)
            foot.Add((entry.isCustomInstance ? Symbol.Spray : Symbol.CarKey).Icon(18, Palette.Go));
        else if (CarPurchase.PriceOf(entry.baseCarId) is { CurrencyType: not CurrencyType.DailyRewardCar } price)
            foot.Add(new PriceTag(price.Id, NumberFormatter.Format((int)price.Price), 15, Palette.Paper, Palette.Fog));

        this.Holding(
            _standIn.Pin(Anchor.Top, top: 4),
            // Under the name of its category, if that is written there: a tall car's roof would reach into it.
            _icon.Gap(6, opensCategory ? 20 : 4, 6, 26),
            foot.High(24).Pin(Anchor.BottomEdge, left: 12, right: 12, bottom: 6),
            new Row(Space.Xs)
            {
                new Label(opensCategory ? strings.Get(category.TextKey()) : "", TypeScale.Label, Palette.Signal).Shrinking().Grows(),
                new CarCarouselTiers(strings, category),
            }
                .Packs(Align.Center)
                .Pin(Anchor.TopEdge, left: 12, right: 5, top: 3),
            _newLabel
        );
        Clicked += Choose;
    }

    public string EntryId => _entry.entryId;

    public bool IsChosen
    {
        get;
        set
        {
            // SelectCar sets this on every cell each time. Without the check, cells that stay
            // unchosen would lose their new label too.
            if (field == value)
                return;
            field = value;
            _newLabel?.RemoveFromParent();
            Invalidate();
        }
    }

    public override bool Focusable => false;

    public void Choose() => _game.Get<Messenger>().Publish(Topics.UI.CAROUSEL_CAR_SELECTED, EntryId);

    public void AskForIcon()
    {
        // Place calls this whenever the row moves, so the flag keeps it to one request. Blank
        // cells have an empty id and no car to draw.
        if (_hasAskedForIcon || EntryId == "")
            return;
        _hasAskedForIcon = true;
        var icons = _game.Get<DefaultCarIcons>();
        if (_entry.isOwned)
            icons.GetOwnIcon(_game.Get<OwnedCarInstanceResolver>().Resolve(_entry.baseCarId, _entry.instanceId), ShowIcon);
        else
            icons.GetIcon(_entry.baseCarId, ShowIcon);
    }

    protected override void Paint(Painter painter)
    {
        painter.Fill(LocalBounds, Palette.Slate.WithAlpha(IsChosen ? (byte)255 : (byte)215), Corner.Medium);
        // Paper over the slate lightens the cell: alpha 10, or 26 if chosen, plus 14 when
        // Hover.Value is 1.
        painter.Fill(LocalBounds, Palette.Paper.WithAlpha((byte)((IsChosen ? 26 : 10) + 14 * Hover.Value)), Corner.Medium);
        painter.Outline(LocalBounds, IsChosen ? Palette.Signal : Palette.Hairline, IsChosen ? 2 : 1, Corner.Medium);
    }

    private static Symbol SymbolOf(CarCategory category) =>
        category switch
        {
            CarCategory.Hatchback => Symbol.CarHatchback,
            CarCategory.Coupe or CarCategory.Supercar or CarCategory.Hypercar => Symbol.CarSports,
            CarCategory.Suv or CarCategory.OffRoad => Symbol.CarEstate,
            CarCategory.Van => Symbol.VanUtility,
            CarCategory.Truck => Symbol.Truck,
            CarCategory.Bus => Symbol.BusSide,
            _ => Symbol.CarSide,
        };

    /// <summary>
    /// Called at once for an icon in memory, otherwise after it has been fetched or drawn in the
    /// background. The picture has opacity 0 until then, so it fades in as the symbol goes.
    /// </summary>
    private void ShowIcon(SKImage image)
    {
        _icon.Image = image;
        _standIn.Visible = false;
        _icon.FadeTo(1, Tempo.Quick);
    }
}
