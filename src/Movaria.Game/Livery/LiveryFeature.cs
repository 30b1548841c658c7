using Microsoft.Extensions.DependencyInjection;
using Movaria.Game.Livery.Drawing;
using Movaria.Game.Livery.Layers;
using Movaria.Game.Livery.Moderation;

namespace Movaria.Game.Livery;

public sealed class LiveryFeature : Feature
{
    public override void AddServices(IServiceCollection services) =>
        services
            .AddSingleton<DecalCatalogue>()
            .AddSingleton<LiveryFontRegistry>()
            .AddSingleton<LayerReader>()
            .AddSingleton<LiveryPersistence>()
            .AddSingleton<FactoryLiveries>()
            .AddSingleton<SheetTextures>()
            .AddSingleton<LiveryBaker>()
            .AddSingleton<LiveryModerationSnapshotStore>()
            .AddSingleton<LiveryModerationService>()
            .AddTransient<LayerManager>();
}
