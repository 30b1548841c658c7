using System.Globalization;

namespace Movaria.Game.Hud.Instruments;

/// <summary>Numbers as texts, made once: the instruments change in every frame and must leave no garbage.</summary>
internal static class Figures
{
    private static readonly string[] Texts = [.. Enumerable.Range(0, 600).Select(number => number.ToString(CultureInfo.InvariantCulture))];

    public static string Of(int number) => Texts[Math.Clamp(number, 0, Texts.Length - 1)];
}
