using Microsoft.Extensions.DependencyInjection;
using Movaria.Game.Livery.Layers;

namespace Movaria.Game.Livery;

public sealed class LiveryFeature : Feature
{
    public override void AddServices(IServiceCollection services) =>
        services
            .AddSingleton<DecalCatalogue>()
            .AddSingleton<LiveryFontRegistry>()
            .AddSingleton<LayerReader>()
            .AddSingleton<LiveryPersistence>()
            .AddSingleton<LiveryBaker>()
            .AddTransient<LayerManager>();
}
