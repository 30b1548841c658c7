/*
 * Builds a row with a price, or one that says the car is owned, and keeps the price row in step
 * with the wallet. Show stores the offer and draws it; each tick then works out the missing sum
 * again and rebuilds the row when it differs from the one last drawn. The row itself comes from a
 * static method that the purchase dialog shares.
 */
using Movaria.Game.Economy;
using Movaria.Game.Menus.Parts;
using Movaria.Game.Texts;
using SkiaSharp;

namespace Movaria.Game.Garage.Elements;

/// <summary>
/// What the browsed car costs, in red while the player is still saving up; or that it is the player's. It follows his
/// wallet, which may fill while he looks.
/// </summary>
internal sealed class PriceLine : Element, ITicker
{
    private readonly Strings _strings;
    /// <summary>
    /// Null while there is nothing to pay, which also keeps the ticker from rebuilding the row.
    /// </summary>
    private (ItemPriceData Price, bool IsBundle, float? Formerly)? _offer;
    /// <summary>
    /// Price less balance when the row was last built; ticks compare against it.
    /// </summary>
    private int _missing;

    public PriceLine(Strings strings) => (_strings, Height) = (strings, 38);

    /// <summary>
    /// Needs no instance, so any sum can be laid out with it. A null note or former price leaves
    /// its label out.
    /// </summary>
    public static Row Sum(string title, CurrencyType currency, int amount, SKColor colour, string? note = null, float? formerly = null) =>
        new Row(Space.S)
        {
            new Column
            {
                new Label(title, TypeScale.Label, Palette.Mist).Shrinking(),
                note is null ? null : new Label(note, TypeScale.Small, Palette.Mist).Shrinking(),
            }.Grows(),
            CurrencyLook.Of(currency).Icon(22),
            formerly is { } price
                ? new Label(NumberFormatter.Format((int)price), TypeScale.BodyStrong, Palette.Fog) { Struck = true }.Named("FormerPrice")
                : null,
            new Label(NumberFormatter.Format(amount), TypeScale.Figure, colour).Named("Price"),
        }.Packs(Align.Center);

    /// <param name="formerly">What it cost before a running offer.</param>
    public void Show(ItemPriceData? price, bool isOwned, bool isBundle, float? formerly = null)
    {
        Clear();
        // An owned car, a missing price and a daily reward car have no offer. For the last two the
        // line stays empty.
        _offer = !isOwned && price is { CurrencyType: not CurrencyType.DailyRewardCar } ? (price, isBundle, formerly) : null;
        if (isOwned)
            Add(
                new Row(Space.S)
                {
                    Symbol.CarKey.Icon(22, Palette.Go),
                    new Label(_strings.Get("GARAGE_IN_YOUR_GARAGE"), TypeScale.Label, Palette.Go),
                }.Packs(Align.Center)
            );
        else
            ShowOffer();
    }

    /// <summary>
    /// Polls the balance. Rebuilding stores the new difference, so an unchanged wallet costs one
    /// comparison a tick.
    /// </summary>
    bool ITicker.Tick(float seconds)
    {
        if (_offer is { } offer && MissingFor(offer.Price) != _missing)
            ShowOffer();
        return Root is not null;
    }

    protected override void OnAttached() => Root!.AddTicker(this);

    /// <summary>
    /// Zero or less means that the player can pay: a price of 5000 gives 800 with 4200 in the
    /// wallet and -1000 with 6000. The fraction of a price is cut off.
    /// </summary>
    private static int MissingFor(ItemPriceData price) => (int)price.Price - GameEconomyManager.Instance.GetBalance(price.CurrencyType);

    /// <summary>
    /// Clears first because ticks call it while an older row is still there. The red colour and the
    /// note appear together, when the missing sum is above zero.
    /// </summary>
    private void ShowOffer()
    {
        Clear();
        if (_offer is not var (price, isBundle, formerly))
            return;
        _missing = MissingFor(price);
        string title = _strings.Get(isBundle ? "GARAGE_WITH_KIT" : "GARAGE_PRICE");
        string? note = _missing > 0 ? _strings.Get("GARAGE_STILL_MISSING", NumberFormatter.Format(_missing)) : null;
        Add(Sum(title, price.CurrencyType, (int)price.Price, _missing > 0 ? Palette.Brake : Palette.Paper, note, formerly));
    }
}
