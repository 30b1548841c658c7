using Movaria.Game.Core;

namespace Movaria.Game.Rules;

internal sealed class RulesStart : IStartSteps
{
    public IEnumerable<StartStep> Steps => [new(StartPlace.Rewards, _ => RewardPenaltyManager.InitGO())];
}
