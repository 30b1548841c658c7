namespace Movaria.Game.States;

public enum RaceMode
{
    /// <summary>A number of laps against the clock.</summary>
    Classic,

    /// <summary>Laps without end or score.</summary>
    FreeRide,
}

public sealed class RaceTrackConfiguration
{
    public RaceMode RaceMode { get; set; }

    public int Laps { get; set; }
}
