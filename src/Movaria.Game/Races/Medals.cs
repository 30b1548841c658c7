namespace Movaria.Game.Races;

public enum Medal
{
    None,
    Bronze,
    Silver,
    Gold,
}

/// <summary>Medals for time limits. The game's tracks have records instead; this is for one that sets such limits.</summary>
public static class Medals
{
    public static Medal GetBetterMedal(Medal a, Medal b) => a > b ? a : b;

    /// <param name="bronze">The longest time that earns it; the others are shorter.</param>
    public static Medal GetMedalForTime(TimeSpan total, TimeSpan bronze, TimeSpan silver, TimeSpan gold) =>
        total <= gold ? Medal.Gold
        : total <= silver ? Medal.Silver
        : total <= bronze ? Medal.Bronze
        : Medal.None;
}
