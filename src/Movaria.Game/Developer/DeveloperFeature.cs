/*
 * Registers one DeveloperMode for the whole game, so that all who ask for it see the same switch,
 * and sets it at the start from the remote configuration, whose step comes earlier in StartPlace.
 */
using Microsoft.Extensions.DependencyInjection;
using Movaria.Game.Core;
using Movaria.Game.Online;

namespace Movaria.Game.Developer;

internal sealed class DeveloperFeature : Feature
{
    public override void AddServices(IServiceCollection services) => services.AddSingleton<DeveloperMode>();
}

internal sealed class DeveloperStart : IStartSteps
{
    public IEnumerable<StartStep> Steps =>
        [
            new(StartPlace.DeveloperMode, game => game.Get<DeveloperMode>().Initialize(game.Get<InitializationHandler>().DebugModeRemoteConfig))
            {
                IsOptional = true,
            },
        ];
}
