using Movaria.Game.Lessons.Career;
using Movaria.Game.Lessons.Catalogue;
using Movaria.Game.States;

namespace Movaria.Game.Lessons;

public static class MissionUtils
{
    /// <summary>The lesson that is chosen or running.</summary>
    public static MissionConfiguration? GetMissionConfigFromCurrentGameState() =>
        LevelManager.InstanceOrNull?.GameStateConfiguration is { } level
            ? ProgressionMissionManager.InstanceOrNull?.GetMissionConfiguration(level.VehicleType, level.MapName, level.MissionIndex)
            : null;
}
