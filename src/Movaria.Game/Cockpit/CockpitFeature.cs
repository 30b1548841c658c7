/*
 * Registers DriverLook as a singleton, so its users share one generated driver.
 */
using Microsoft.Extensions.DependencyInjection;

namespace Movaria.Game.Cockpit;

internal sealed class CockpitFeature : Feature
{
    public override void AddServices(IServiceCollection services) => services.AddSingleton<DriverLook>();
}
