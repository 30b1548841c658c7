using Movaria.Game.States;

namespace Movaria.Game;

public static partial class Topics
{
    /// <summary>Moments in the life of a level.</summary>
    public static class Level
    {
        public static readonly Topic<GameStateID> MODE_ENTERED = new("modeEntered");
        public static readonly Topic LEVEL_INIT_COMPLETE = new("levelInitComplete");
        public static readonly Topic HOT_RELOAD_RESET_UI = new("hotReloadResetUI");
        public static readonly Topic BEFORE_CAR_SPAWN = new("beforeCarSpawn");

        /// <summary>The opening shot is over, and the player has the car.</summary>
        public static readonly Topic CINEMATIC_STOPPED = new("CinematicStopped");
        public static readonly Topic CINEMATIC_SKIPPED = new("CinematicSkipped");
        public static readonly Topic MISSION_STATE_EXIT = new("missionStateExit");
    }
}
