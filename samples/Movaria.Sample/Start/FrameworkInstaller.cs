/*
 * Fills the service collection from which the sample's online side is built. InstallBindings is
 * the way in and calls one private method for each area, and these register singletons only, so
 * nothing is constructed while they run. Two helpers at the end do the repeated part: AddModule
 * makes a class known as IInitializable too, AddRequest as ICloudRequest. Wherever a class is
 * known under several types, the further ones lead back to the same object. The order of the calls
 * matters, because the container lists services of one type in the order of their registration.
 */
using Microsoft.Extensions.DependencyInjection;
using Movaria.Game.Online;
using Movaria.Game.Online.Accounts;
using Movaria.Game.Online.Friends;
using Movaria.Game.Saving;
using Movaria.Sample.Friends;
using Movaria.Sample.Profile;
using Movaria.Services.Requests;

namespace Movaria.Sample.Start;

/// <summary>Chooses those online services that the sample shows, and puts its own sign-in and records into them.</summary>
public static class FrameworkInstaller
{
    /// <summary>Modules start in the order in which they are named here.</summary>
    public static void InstallBindings(IServiceCollection services)
    {
        // As IInitializable the container lists ServerClock, LoginFlow, LoginModule,
        // AnalyticsModule, PushNotificationsModule, UsersModule, FriendsModule, DeepLinksModule
        // and PlayerPresence, in this order. Moving a call moves its entries with it.
        InstallSocialModule(services);
        InstallLoginModule(services);
        services.AddModule<AnalyticsModule>().AddModule<PushNotificationsModule>();
        InstallUsersModule(services);
        InstallFriendsModule(services);
        InstallDeepLinksModule(services);
        InstallMultiplayerModule(services);
        // Game states bring requests but no module, so nothing is added to the list of what has to
        // start.
        services.AddRequest<GameStates.GetGameState.Request>().AddRequest<GameStates.SetGameState.Request>();
    }

    /// <summary>
    /// SocialModule is added plainly and not with AddModule, so it isn't in the list of
    /// IInitializable; GameRoot calls its ReadConfiguration and Initialize itself, and after that
    /// Initialize of GameAnalytics and GameFaultlog. ServerClock is known under three types, and
    /// the two forwarding lines make sure that the clock which is started is the one that others
    /// get.
    /// </summary>
    private static void InstallSocialModule(IServiceCollection services) =>
        services
            .AddSingleton<ErrorMonitoring>()
            .AddSingleton<IErrorHandler, DefaultErrorHandler>()
            .AddSingleton<IDefaultsHandler, EmptyDefaultsHandler>()
            .AddSingleton<IInitializationHandler, InitializationHandler>()
            .AddSingleton<RemoteConfigModule>()
            .AddSingleton<CloudChoice>()
            .AddSingleton<SocialModule>()
            .AddSingleton<LocalLog>()
            .AddSingleton<GameAnalytics>()
            .AddSingleton<GameFaultlog>()
            .AddSingleton<AvatarSettings>()
            // The clock can keep its time in saved records. Here it never does, and so no file is made.
            .AddSingleton<SaveManager>()
            .AddSingleton<PersistentDataManager>()
            .AddSingleton<InternetTime>()
            .AddSingleton<ServerClock>()
            .AddSingleton<IInitializable>(provider => provider.GetRequiredService<ServerClock>())
            .AddSingleton<IAppEventsHandler>(provider => provider.GetRequiredService<ServerClock>());

    /// <summary>No sign-in handler: everybody is a guest.</summary>
    private static void InstallLoginModule(IServiceCollection services) =>
        services
            .AddSingleton<LoginSettings>()
            .AddRequest<DeleteUser.Request>()
            .AddRequest<ChangeUserInfo.Request>()
            .AddRequest<Login.LoginUser.Request>()
            .AddSingleton<Login.LoginFlow>()
            .AddSingleton<IInitializable>(provider => provider.GetRequiredService<Login.LoginFlow>())
            .AddSingleton<IUpdatable>(provider => provider.GetRequiredService<Login.LoginFlow>())
            .AddModule<Login.LoginModule>()
            .AddSingleton<ILoginModule>(provider => provider.GetRequiredService<Login.LoginModule>());

    /// <summary>
    /// Uses both helpers: the two requests join the list of ICloudRequest, while UsersModule joins
    /// that of IInitializable, behind LoginModule.
    /// </summary>
    private static void InstallUsersModule(IServiceCollection services) =>
        services.AddSingleton<UsersSettings>().AddRequest<GetUserById.Request>().AddRequest<GetUserByNickname.Request>().AddModule<UsersModule>();

    /// <summary>
    /// Some requests are nested classes named Request and others stand alone; AddRequest takes
    /// both, as long as they are classes that implement ICloudRequest. One object of each serves
    /// the whole application, so whatever it keeps in a field is shared by all its callers.
    /// </summary>
    private static void InstallFriendsModule(IServiceCollection services) =>
        services
            .AddRequest<SendFriendRequest.Request>()
            .AddRequest<DenyFriendRequest.Request>()
            .AddRequest<RemoveFriend.Request>()
            .AddRequest<GetFriendRequests.Request>()
            .AddRequest<CreateGameInvite.Request>()
            .AddRequest<CheckGameInvite.Request>()
            .AddRequest<UpdateGameInvite.Request>()
            .AddRequest<AcceptMultiplayerInvite.Request>()
            .AddRequest<DenyMultiplayerInvite.Request>()
            .AddRequest<DeleteSentMultiplayerInvites.Request>()
            .AddRequest<PushInviteToRoom>()
            .AddRequest<AcceptFriendRequestRequest>()
            .AddRequest<FriendsListRequest>()
            .AddRequest<InviteToRoom>()
            .AddRequest<InvitationsRequest>()
            .AddModule<FriendsModule>();

    /// <summary>
    /// Whoever asks for IProvider gets the same PastedLinks as whoever asks for the class itself,
    /// so a link put into one is there for the other.
    /// </summary>
    private static void InstallDeepLinksModule(IServiceCollection services) =>
        services
            .AddSingleton<DeepLinksSettings>()
            .AddSingleton<PastedLinks>()
            .AddSingleton<IProvider>(provider => provider.GetRequiredService<PastedLinks>())
            .AddSingleton<DeepLinksHandler>()
            .AddModule<DeepLinksModule>();

    /// <summary>
    /// PlayerPresence ends up under three types: its own, IInitializable through AddModule, and
    /// IUpdatable through the last line. All three give one object, so what is updated is also what
    /// was started.
    /// </summary>
    private static void InstallMultiplayerModule(IServiceCollection services) =>
        services
            .AddSingleton<MultiplayerSettings>()
            .AddRequest<FriendInfoRequest>()
            .AddModule<PlayerPresence>()
            .AddSingleton<IUpdatable>(provider => provider.GetRequiredService<PlayerPresence>());

    /// <summary>
    /// Registers T once and lets IInitializable ask the container for it.
    /// AddSingleton&lt;IInitializable, T&gt;() would build a second T instead, and the one that was
    /// started wouldn't be the one that others are given.
    /// </summary>
    private static IServiceCollection AddModule<T>(this IServiceCollection services)
        where T : Module => services.AddSingleton<T>().AddSingleton<IInitializable>(provider => provider.GetRequiredService<T>());

    /// <summary>
    /// Works as AddModule does, for requests: asking for T and going through the list of
    /// ICloudRequest lead to the same object. The collection is returned so that calls can be
    /// chained.
    /// </summary>
    private static IServiceCollection AddRequest<T>(this IServiceCollection services)
        where T : class, ICloudRequest => services.AddSingleton<T>().AddSingleton<ICloudRequest>(provider => provider.GetRequiredService<T>());
}

/// <summary>The sample needs no value of the configuration.</summary>
public sealed class InitializationHandler : BaseInitializationHandler;
