/*
 * Contributes one start step, which resolves the customize manager at StartPlace.Characters.
 */
using Movaria.Game.Core;

namespace Movaria.Game.Characters;

internal sealed class CharactersStart : IStartSteps
{
    public IEnumerable<StartStep> Steps => [new(StartPlace.Characters, game => game.Get<CharacterCustomizeManager>())];
}
