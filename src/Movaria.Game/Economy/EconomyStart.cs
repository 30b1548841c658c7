using Movaria.Game.Core;

namespace Movaria.Game.Economy;

internal sealed class EconomyStart : IStartSteps
{
    public IEnumerable<StartStep> Steps => [new(StartPlace.Economy, _ => GameEconomyManager.InitGO())];
}
