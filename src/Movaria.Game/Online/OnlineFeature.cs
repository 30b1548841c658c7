using Microsoft.Extensions.DependencyInjection;

namespace Movaria.Game.Online;

/// <summary>What a server could answer is answered on this machine, and at once. Nothing leaves it.</summary>
public sealed class OnlineFeature : Feature
{
    public override void AddServices(IServiceCollection services)
    {
        services
            .AddSingleton<SocialModule>()
            .AddSingleton<InitializationHandler>()
            .AddSingleton<ErrorMonitoring>()
            .AddSingleton<LocalLog>()
            .AddSingleton<RemoteLinks>()
            .AddSingleton<Links>();
        AddModule<RemoteConfigModule>(services);
        AddModule<AnalyticsModule>(services);
    }

    private static void AddModule<T>(IServiceCollection services)
        where T : Module => services.AddSingleton<T>().AddSingleton<IInitializable>(provider => provider.GetRequiredService<T>());
}
