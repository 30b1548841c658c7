using Movaria.Game.Core;
using Movaria.Game.Options.Quality;

namespace Movaria.Game.Options;

internal sealed class OptionsStart : IStartSteps
{
    public IEnumerable<StartStep> Steps =>
        [
            new(StartPlace.Settings, _ => SettingsManager.InitGO()),
            new(StartPlace.PictureQuality, _ => QualitySettingsManager.InitGO().Apply()),
            new(StartPlace.Statistics, _ => StatsController.InitGO()) { IsOptional = true },
        ];
}
