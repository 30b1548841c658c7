using Movaria.Game.Progress.Achievements;
using Movaria.Game.Progress.Goals;

namespace Movaria.Game;

public static partial class Topics
{
    public static class Achievements
    {
        public static readonly Topic<AchievementsId> ACHIEVEMENT_GRANTED = new("achievementGranted");

        /// <summary>A milestone, or an objective of the day. Its reward is due.</summary>
        public static readonly Topic<Goal> GOAL_REACHED = new("goalReached");
    }
}
