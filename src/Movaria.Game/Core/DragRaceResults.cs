using Movaria.Cars.Design;

namespace Movaria.Game.Core;

/// <summary>A drag race that has been decided, as the player here sees it.</summary>
/// <param name="Winnings">By how much it has made him richer; less than 0 for who has lost his stake.</param>
public readonly record struct DragRaceResults(
    bool Won,
    bool IsSolo,
    bool OpponentDisconnectedMidRace,
    DragRacePlayerResults PlayerResults,
    DragRacePlayerResults OpponentResults,
    int Winnings = 0
);

/// <param name="Time">Seconds from the racer's own start; 0 for no finish.</param>
/// <param name="ZeroToOneHundred">Seconds to 100 km/h; 0 if that was never reached.</param>
public readonly record struct DragRacePlayerResults(string PlayerNickname, string CarID, float Time, int MaxSpeedKmh, float ZeroToOneHundred)
{
    /// <summary>An opponent's car as he has made it, if that is known.</summary>
    public CarDesign? Look { get; init; }
}
