/*
 * Registers the online part of the game with the container, everything as a singleton. AddServices
 * lists the plain services first, then has AddRequests find the cloud requests by reflection, and
 * last adds what is to be started. Whatever has several roles is registered once under its own
 * type, and its interfaces lead back there through GetRequiredService, so that the roles share one
 * object and its state. The container gives out the IInitializable entries in the order of
 * registration, so the order of the last block matters.
 */
using Microsoft.Extensions.DependencyInjection;
using Movaria.Game.Online.Accounts;
using Movaria.Game.Online.Friends;
using Movaria.Game.Online.Notifications;
using Movaria.Game.Online.Providers;
using Movaria.Game.Online.Saves;
using Movaria.Services.Requests;

namespace Movaria.Game.Online;

/// <summary>
/// Accounts, friends and backups. With a server's address they are there for everyone, else in this game, and nothing
/// leaves the machine.
/// </summary>
public sealed class OnlineFeature : Feature
{
    public override void AddServices(IServiceCollection services)
    {
        // Registries such as DatabaseManager receive the registered services of their interface as
        // a sequence, so a further provider needs only one more AddSingleton line for that
        // interface.
        services
            .AddSingleton<SocialModule>()
            .AddSingleton<CloudChoice>()
            .AddSingleton<InitializationHandler>()
            .AddSingleton<IInitializationHandler>(provider => provider.GetRequiredService<InitializationHandler>())
            .AddSingleton<IDefaultsHandler, EmptyDefaultsHandler>()
            .AddSingleton<ErrorMonitoring>()
            .AddSingleton<IErrorHandler, DefaultErrorHandler>()
            .AddSingleton<GameAnalytics>()
            .AddSingleton<GameFaultlog>()
            .AddSingleton<LocalLog>()
            .AddSingleton<RemoteLinks>()
            .AddSingleton<Links>()
            .AddSingleton<LoginSettings>()
            .AddSingleton<UsersSettings>()
            .AddSingleton<MultiplayerSettings>()
            .AddSingleton<IGameServices, NoGameServices>()
            .AddSingleton<ISignInHandler, GameServicesSignInHandler>()
            .AddSingleton<SessionInvites>()
            .AddSingleton<OthersRequests>()
            .AddSingleton<DeepLinksSettings>()
            .AddSingleton<PastedLinks>()
            .AddSingleton<IProvider>(provider => provider.GetRequiredService<PastedLinks>())
            .AddSingleton<DeepLinksHandler>()
            .AddSingleton<FriendsModuleRefs>()
            .AddSingleton<CloudSaveKeeper>()
            .AddSingleton<IRemoteConfigsService, CloudbaseRemoteConfigService>()
            .AddSingleton<RemoteConfigsManager>()
            .AddSingleton<IDataService, RealtimeDatabaseService>()
            .AddSingleton<DatabaseManager>()
            .AddSingleton<IAnalyticsService, CloudbaseAnalyticsService>()
            .AddSingleton<AnalyticsEventsManager>()
            .AddSingleton<NotificationCentre>()
            .AddSingleton<PushNotificationService>()
            .AddSingleton<PushNotificationScheduler>()
            .AddSingleton<RemoteConfigModule>();
        AddRequests(services);

        // They start in this order.
        services
            .AddSingleton<ServerClock>()
            .AddSingleton<IInitializable>(provider => provider.GetRequiredService<ServerClock>())
            .AddSingleton<IAppEventsHandler>(provider => provider.GetRequiredService<ServerClock>())
            .AddSingleton<SocialNetworkManager>()
            .AddSingleton<IInitializable>(provider => provider.GetRequiredService<SocialNetworkManager>())
            .AddSingleton<IAppEventsHandler>(provider => provider.GetRequiredService<SocialNetworkManager>())
            .AddSingleton<LoginFlow>()
            .AddSingleton<ILoginFlow>(provider => provider.GetRequiredService<LoginFlow>())
            .AddSingleton<IInitializable>(provider => provider.GetRequiredService<LoginFlow>())
            .AddSingleton<IUpdatable>(provider => provider.GetRequiredService<LoginFlow>());
        AddModule<GameLoginModule>(services);
        // Leads to the module that AddModule has just registered; registering the class again for
        // ILoginModule would make a second object with its own state.
        services.AddSingleton<ILoginModule>(provider => provider.GetRequiredService<GameLoginModule>());
        AddModule<AnalyticsModule>(services);
        // Written out because AddModule uses one type for both service and class, while here
        // GameMessages is created for whoever asks for PushNotificationsModule.
        services
            .AddSingleton<PushNotificationsModule, GameMessages>()
            .AddSingleton<IInitializable>(provider => provider.GetRequiredService<PushNotificationsModule>());
        AddModule<UsersModule>(services);
        AddModule<FriendsModule>(services);
        AddModule<DeepLinksModule>(services);
        AddModule<PlayerPresence>(services);
        services.AddSingleton<IUpdatable>(provider => provider.GetRequiredService<PlayerPresence>());
    }

    /// <summary>
    /// Two entries, one object: the second only looks up the first. Each call puts its module
    /// behind those already there in the starting order.
    /// </summary>
    private static void AddModule<T>(IServiceCollection services)
        where T : Module => services.AddSingleton<T>().AddSingleton<IInitializable>(provider => provider.GetRequiredService<T>());

    /// <summary>A request is found by being there.</summary>
    private static void AddRequests(IServiceCollection services)
    {
        // IsAbstract also rules out interfaces, ICloudRequest among them, and
        // ContainsGenericParameters rules out open generic classes; the container could create
        // neither. A new request class in one of these assemblies needs no line here.
        var types = new[] { typeof(ICloudRequest).Assembly, typeof(OnlineFeature).Assembly }
            .SelectMany(assembly => assembly.GetTypes())
            .Where(type => type is { IsAbstract: false, ContainsGenericParameters: false } && type.IsAssignableTo(typeof(ICloudRequest)));
        // A request can be asked for by its own class or come with the others as ICloudRequest,
        // and is the same object both ways.
        foreach (var type in types)
            services.AddSingleton(type).AddSingleton(typeof(ICloudRequest), provider => provider.GetRequiredService(type));
    }
}
