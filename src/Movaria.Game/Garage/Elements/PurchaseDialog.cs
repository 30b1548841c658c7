/*
 * Builds a popup that shows a price and the balance after it, and runs the caller's purchase if
 * the player agrees. The car overload picks the name and the question, then passes on to the
 * general one. No money moves here: that is left to the given action.
 */
using Movaria.Game.Cars;
using Movaria.Game.Economy;
using Movaria.Game.Menus.Popups;

namespace Movaria.Game.Garage.Elements;

/// <summary>Asks before money leaves the wallet, and says what will be left.</summary>
internal static class PurchaseDialog
{
    public static Popup Ask(UiRoot root, Strings strings, CarVariation car, ItemPriceData price, Action buy)
    {
        string name = car.Kit is { } kit ? $"{car.Design.Name} {kit.Name}" : car.Design.FullName;
        return Ask(root, strings, Symbol.CarKey, name, strings.Get("GARAGE_BUY_QUESTION"), price, buy);
    }

    /// <param name="message">May be empty.</param>
    public static Popup Ask(UiRoot root, Strings strings, Symbol sign, string title, string message, ItemPriceData price, Action buy)
    {
        Button no = new Button(strings.Get("GARAGE_NOT_NOW")).Named("PopupNo"),
            yes = new Button(strings.Get("BUY"), ButtonKind.Primary, Symbol.CartOutline).Named("PopupYes");
        var dialog = new Dialog(sign, title, message, no, yes);

        // The balance is read once, as the dialog is built, so the remainder doesn't follow later
        // changes: 5000 less a price of 4200 stays 800.
        int cost = (int)price.Price,
            balance = GameEconomyManager.Instance.GetBalance(price.CurrencyType);
        dialog.Body.Holding(
            PriceLine.Sum(strings.Get("GARAGE_PRICE"), price.CurrencyType, cost, Palette.Paper),
            new Divider(),
            PriceLine.Sum(strings.Get("GARAGE_LEFT_OVER"), price.CurrencyType, balance - cost, Palette.Mist)
        );

        var popup = new Popup(dialog);
        no.Clicked += () => root.Popups.Withdraw(popup);
        // The popup is withdrawn before the purchase runs, so whatever that shows or throws, the
        // question has already been taken down.
        yes.Clicked += () =>
        {
            root.Popups.Withdraw(popup);
            buy();
        };
        root.Popups.Show(popup);
        return popup;
    }
}
