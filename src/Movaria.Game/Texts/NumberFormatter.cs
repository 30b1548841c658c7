using System.Globalization;

namespace Movaria.Game.Texts;

public static class NumberFormatter
{
    /// <summary>Thousands apart by a blank, in every language.</summary>
    public static string Format(int number) => number.ToString(number <= 8 ? "0" : "#,#", CultureInfo.InvariantCulture).Replace(',', ' ');
}
