/*
 * Registers the pause state and Repository as singletons, and InputSystem as a frame module.
 */
using Microsoft.Extensions.DependencyInjection;

namespace Movaria.Game.Core;

public sealed class CoreFeature : Feature
{
    public override void AddServices(IServiceCollection services) =>
        services.AddSingleton<AppLifecycle>().AddSingleton<Repository>().AddFrameModule<InputSystem>();
}
