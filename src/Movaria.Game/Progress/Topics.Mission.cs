namespace Movaria.Game;

public static partial class Topics
{
    /// <summary>What has become of a lesson.</summary>
    public static partial class Mission
    {
        /// <summary>Something on the road has come in the player's way, and he has done nothing wrong.</summary>
        public static readonly Topic TRAFFIC_EVENT_AVOIDED = new("missionTrafficEventAvoided");
        public static readonly Topic<(Guid MissionId, bool Success)> MISSION_COMPLETED = new("missionCompleted");
    }
}
