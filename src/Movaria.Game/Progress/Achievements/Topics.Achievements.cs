using Movaria.Game.Progress.Achievements;

namespace Movaria.Game;

public static partial class Topics
{
    public static class Achievements
    {
        public static readonly Topic<AchievementsId> ACHIEVEMENT_GRANTED = new("achievementGranted");
    }
}
