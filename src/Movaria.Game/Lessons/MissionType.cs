namespace Movaria.Game.Lessons;

public enum MissionType
{
    None = -1,
    Route = 0,
}

/// <summary>What the player was doing when he came to the start area. Each start request says it; lessons begin in any.</summary>
public enum MissionMode
{
    Any = 0,
    FreeRoam = 1,
}

public enum MissionCompleteType
{
    Success = 0,
    Canceled = 1,
    Failed = 2,
}
