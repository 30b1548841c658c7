namespace Movaria.Game;

public static partial class Topics
{
    /// <summary>What has become of a lesson.</summary>
    public static partial class Mission
    {
        public static readonly Topic<(Guid MissionId, bool Success)> MISSION_COMPLETED = new("missionCompleted");
    }
}
