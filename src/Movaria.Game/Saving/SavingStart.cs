using Movaria.Game.Core;

namespace Movaria.Game.Saving;

internal sealed class SavingStart : IStartSteps
{
    public IEnumerable<StartStep> Steps =>
        [new(StartPlace.InternetTime, game => game.Get<InternetTime>().EnsureAccurateAsync(5)) { IsOptional = true }];
}
