/*
 * Offers a single optional start step, which creates the money effects' manager.
 */
using Movaria.Game.Core;
using Movaria.Game.Menus.Money;

namespace Movaria.Game.Menus;

internal sealed class MenusStart : IStartSteps
{
    public IEnumerable<StartStep> Steps => [new(StartPlace.MoneyEffects, _ => MoneyEffectManager.InitGO()) { IsOptional = true }];
}
