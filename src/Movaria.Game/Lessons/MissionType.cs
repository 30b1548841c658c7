namespace Movaria.Game.Lessons;

public enum MissionType
{
    None = -1,
    Route = 0,
}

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
