using Movaria.Game.Core;
using Movaria.Game.Progress.Achievements;
using Movaria.Game.Progress.Goals;

namespace Movaria.Game.Progress;

internal sealed class ProgressStart : IStartSteps
{
    public IEnumerable<StartStep> Steps =>
        [
            new(StartPlace.Goals, _ => MilestonesManager.InitGO()) { IsOptional = true },
            new(StartPlace.Goals, _ => DailyObjectivesManager.InitGO()) { IsOptional = true },
            new(StartPlace.Achievements, _ => AchievementsManager.InitGO()) { IsOptional = true },
            new(StartPlace.Leaderboard, _ => LeaderboardManager.InitGO()) { IsOptional = true },
        ];
}
