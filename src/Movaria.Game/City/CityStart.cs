/*
 * Contributes one optional start step, which sets off the check of the map files without awaiting
 * it.
 */
using Movaria.Game.Core;

namespace Movaria.Game.City;

internal sealed class CityStart : IStartSteps
{
    public IEnumerable<StartStep> Steps => [new(StartPlace.MapFiles, game => game.Get<MapMaker>().CheckFiles().Forget()) { IsOptional = true }];
}
