namespace Movaria.Game.States;

public enum RaceMode
{
    /// <summary>A number of laps against the clock.</summary>
    Classic,

    /// <summary>Laps without end or score.</summary>
    FreeRide,
}

public readonly record struct RaceTrackConfiguration(RaceMode RaceMode, int Laps);
