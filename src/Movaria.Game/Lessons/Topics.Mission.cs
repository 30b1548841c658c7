/*
 * Declares the topics that tell the course of a mission, as a nested part of the shared Topics
 * class. The type argument fixes what travels with a topic; those without one carry nothing but
 * the fact itself.
 */
using Movaria.Game.Lessons;
using Movaria.Game.Lessons.Catalogue;
using Movaria.Game.Lessons.Events;
using Movaria.Game.Lessons.Running;

namespace Movaria.Game;

public static partial class Topics
{
    /// <summary>The course of a mission.</summary>
    public static partial class Mission
    {
        /// <summary>
        /// The configuration may be null, so whoever handles it must be ready for none.
        /// </summary>
        public static readonly Topic<MissionConfiguration?> LOAD_MISSION = new("missionLoadMission");
        /// <summary>
        /// The data travels only here, together with the id; the topics for leaving and cancelling
        /// carry a Guid alone.
        /// </summary>
        public static readonly Topic<(Guid Id, MissionDataPipeline Data)> MISSION_TRIGGER_ENTER = new("missionTriggerEnter");
        public static readonly Topic<MissionType> MISSION_STARTED = new("missionStarted");
        public static readonly Topic<RouteEvent> MISSION_EVENT_TRIGGERED = new("missionEventTriggered");
        public static readonly Topic<Guid> MISSION_TRIGGER_EXIT = new("missionTriggerExit");
        public static readonly Topic<Guid> MISSION_CANCELED = new("missionCanceled");
        public static readonly Topic MISSION_AREA_WARNING = new("missionAreaWarning");
        public static readonly Topic MISSION_AREA_ABORT = new("missionAreaAbort");
        public static readonly Topic MISSION_AREA_ENTER = new("missionAreaEnter");

        /// <summary>The saved results are others, without a lesson having been driven.</summary>
        public static readonly Topic PROGRESS_EDITED = new("missionProgressEdited");
    }
}
