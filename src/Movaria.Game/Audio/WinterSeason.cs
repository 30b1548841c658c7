namespace Movaria.Game.Audio;

/// <summary>When the garage and the radio have their winter songs.</summary>
internal static class WinterSeason
{
    public static bool Includes(DateTime day) => day.Month == 12;
}
