using System.Globalization;
using Movaria.Game.Texts;

namespace Movaria.Game.Menus.Parts;

public static class PriceFormatter
{
    public static bool IsFree(float price) => price <= 0.001f;

    public static string FormatPrice(float price, Strings strings) =>
        IsFree(price) ? strings.Get("PRICE_FREE")
        : float.IsInteger(price) ? NumberFormatter.Format((int)price)
        : price.ToString(CultureInfo.InvariantCulture);
}
