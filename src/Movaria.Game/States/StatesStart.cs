using Movaria.Game.Core;

namespace Movaria.Game.States;

internal sealed class StatesStart : IStartSteps
{
    public IEnumerable<StartStep> Steps => [new(StartPlace.Session, game => game.Get<GameSessionInfo>().Init())];
}
