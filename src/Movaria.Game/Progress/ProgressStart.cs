using Movaria.Game.Core;

namespace Movaria.Game.Progress;

internal sealed class ProgressStart : IStartSteps
{
    public IEnumerable<StartStep> Steps => [new(StartPlace.Leaderboard, _ => LeaderboardManager.InitGO()) { IsOptional = true }];
}
