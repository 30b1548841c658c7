using Movaria.Game.Core;
using Movaria.Game.Looks.Parts;

namespace Movaria.Game.Looks;

internal sealed class LooksStart : IStartSteps
{
    public IEnumerable<StartStep> Steps => [new(StartPlace.CarParts, game => game.Get<CarPartRespository>())];
}
