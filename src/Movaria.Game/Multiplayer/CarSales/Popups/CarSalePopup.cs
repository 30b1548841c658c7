using Movaria.Game.Economy;
using Movaria.Game.Garage.Elements;
using Movaria.Game.Menus;
using SkiaSharp;

namespace Movaria.Game.Multiplayer.CarSales.Popups;

/// <summary>One of the two windows of a sale. Invitations of others wait until it is closed.</summary>
internal abstract class CarSalePopup : BasePanel, IPopup
{
    public static bool IsModalOpen => UIManager.InstanceOrNull?.CurrentPanel is CarSalePopup;

    public void CloseOnBlack() => Close();

    /// <param name="key">Of a text that ends with the sum. Its words stand on the left, the sum on the right.</param>
    protected Row Sum(string key, int amount, SKColor colour, string? note = null) =>
        PriceLine.Sum(Text(key, "").TrimEnd(), CurrencyType.Soft, amount, colour, note);
}
