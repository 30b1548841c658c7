/*
 * Registers the singletons for the car catalogue, ownership, rigs and suspension.
 */
using Microsoft.Extensions.DependencyInjection;
using Movaria.Cars.Design;
using Movaria.Game.Cars.Ownership;
using Movaria.Game.Cars.Performance;
using Movaria.Game.Cars.Suspension;

namespace Movaria.Game.Cars;

public sealed class CarsFeature : Feature
{
    /// <summary>
    /// CarsDatabase needs a factory because it takes the list in CarDesigns.All, not the service.
    /// It is built on first request, and throws then if no car is usable.
    /// </summary>
    public override void AddServices(IServiceCollection services) =>
        services
            .AddSingleton<CarDesigns>()
            .AddSingleton(provider => new CarsDatabase(provider.GetRequiredService<CarDesigns>().All, provider.GetRequiredService<Assets>()))
            .AddSingleton<OwnedCarInstanceResolver>()
            .AddSingleton<CarRigs>()
            .AddSingleton<SuspensionRuntimeApplier>();
}
