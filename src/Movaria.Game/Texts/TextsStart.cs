using Movaria.Game.Core;

namespace Movaria.Game.Texts;

internal sealed class TextsStart : IStartSteps
{
    public IEnumerable<StartStep> Steps =>
        [
            new(StartPlace.Language, game => game.Get<LocalizationSelector>().SetSelectedLanguage()),
            new(StartPlace.Fonts, _ => FontsManager.Initialize()),
        ];
}
