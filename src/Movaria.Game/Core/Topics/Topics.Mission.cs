/*
 * Announces how a mission goes. Some topics carry a Guid; those of the area and the cinematic
 * carry nothing, so a listener has to know from elsewhere which mission is meant.
 */
namespace Movaria.Game.Core;

public static partial class Topics
{
    /// <summary>The course of a mission.</summary>
    public static partial class Mission
    {
        public static readonly Topic<Guid> MISSION_TRIGGER_EXIT = new("missionTriggerExit");
        /// <summary>
        /// Completed doesn't mean won: a listener has to look at Success before it acts.
        /// </summary>
        public static readonly Topic<(Guid MissionId, bool Success)> MISSION_COMPLETED = new("missionCompleted");
        public static readonly Topic<Guid> MISSION_CANCELED = new("missionCanceled");
        public static readonly Topic MISSION_AREA_WARNING = new("missionAreaWarning");
        public static readonly Topic MISSION_AREA_ABORT = new("missionAreaAbort");
        public static readonly Topic MISSION_AREA_ENTER = new("missionAreaEnter");
        public static readonly Topic CINEMATIC_STOPPED = new("CinematicStopped");
        public static readonly Topic CINEMATIC_SKIPPED = new("CinematicSkipped");
        public static readonly Topic MISSION_STATE_EXIT = new("missionStateExit");
    }
}
