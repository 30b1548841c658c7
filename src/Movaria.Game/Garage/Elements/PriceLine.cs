using Movaria.Game.Economy;
using Movaria.Game.Menus.Parts;
using SkiaSharp;

namespace Movaria.Game.Garage.Elements;

/// <summary>What the browsed car costs, in red while the player is still saving up; or that it is the player's.</summary>
internal sealed class PriceLine : Element
{
    private readonly Strings _strings;

    public PriceLine(Strings strings) => (_strings, Height) = (strings, 38);

    public static Row Sum(string title, CurrencyType currency, int amount, SKColor colour) =>
        new Row(Space.S)
        {
            new Label(title, TypeScale.Label, Palette.Mist).Shrinking().Grows(),
            CurrencyLook.Of(currency).Icon(22),
            new Label(NumberFormatter.Format(amount), TypeScale.Figure, colour).Named("Price"),
        }.Packs(Align.Center);

    public void Show(ItemPriceData? price, bool isOwned, bool isBundle)
    {
        Clear();
        if (isOwned)
            Add(
                new Row(Space.S)
                {
                    Symbol.CarKey.Icon(22, Palette.Go),
                    new Label(_strings.Get("GARAGE_IN_YOUR_GARAGE"), TypeScale.Label, Palette.Go),
                }.Packs(Align.Center)
            );
        else if (price is { CurrencyType: not CurrencyType.DailyRewardCar })
        {
            var colour = GameEconomyManager.Instance.CanAffordITem(price.Id) ? Palette.Paper : Palette.Brake;
            Add(Sum(_strings.Get(isBundle ? "GARAGE_WITH_KIT" : "GARAGE_PRICE"), price.CurrencyType, (int)price.Price, colour));
        }
    }
}
