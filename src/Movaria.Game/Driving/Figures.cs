using System.Globalization;

namespace Movaria.Game.Driving;

/// <summary>Numbers as texts, made once: instruments change in every frame and must leave no garbage.</summary>
internal static class Figures
{
    private static readonly string[] Texts = [.. Enumerable.Range(0, 600).Select(number => number.ToString(CultureInfo.InvariantCulture))];

    public static string Of(int number) => Texts[Math.Clamp(number, 0, Texts.Length - 1)];

    /// <param name="isElectric">One gear for all speeds: no number says more than "drive".</param>
    public static string OfGear(int gear, bool isElectric = false) =>
        gear switch
        {
            > 0 when isElectric => "D",
            < 0 => "R",
            0 => "N",
            _ => Of(gear),
        };
}
