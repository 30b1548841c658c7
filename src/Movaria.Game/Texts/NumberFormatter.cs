using System.Globalization;

namespace Movaria.Game.Texts;

public static class NumberFormatter
{
    /// <summary>Thousands apart by a blank, in every language.</summary>
    public static string Format(int number) => number.ToString(number <= 8 ? "0" : "#,#", CultureInfo.InvariantCulture).Replace(',', ' ');

    /// <summary>
    /// With decimals, as a format such as "0.0" asks for, and the player's own decimal sign. What goes into files, messages
    /// and the log isn't formatted here, and keeps its point.
    /// </summary>
    public static string Format(double number, string format) =>
        number.ToString(format, CultureInfo.InvariantCulture).Replace(".", GameHost.Find<Strings>()?.Get("DECIMAL_SIGN") ?? ".");

    /// <summary>What somebody gets or loses: "+1 500", "−300".</summary>
    public static string Signed(int amount) => (amount < 0 ? "−" : "+") + Format(Math.Abs(amount));

    /// <summary>The same for amounts that needn't be whole: small ones keep two decimals if they have any.</summary>
    public static string PrettyFormatValue(float value) =>
        value >= 1000 ? Format((int)value) : Format(value, Math.Abs(value - MathF.Round(value)) < 1e-6f * Math.Abs(value) + 1e-9f ? "0" : "0.00");
}
