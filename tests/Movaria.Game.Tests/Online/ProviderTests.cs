/*
 * Checks the services behind the online features: those that managers find by name, the social
 * network, the validators and the links that invite a player. Tests that need real modules take
 * them from _game, and work that needs the game to run goes through _game.Finish. Network and
 * LinkService stand in for outside services and record or answer what they are asked. Login data
 * can be read only after the configuration, the initialization and the login have been finished in
 * that order.
 */
using Movaria.Game.Online;
using Movaria.Game.Online.Accounts;
using Movaria.Game.Online.Friends;
using Movaria.Game.Online.Providers;
using Movaria.Services;

namespace Movaria.Game.Tests.Online;

public sealed class ProviderTests : IDisposable
{
    private readonly GameHost _game = new(OnlineServices.Add);

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Each_service_is_found_by_its_name()
    {
        _game.Finish(_game.Get<SocialModule>().ReadConfiguration());
        _game.Finish(_game.Get<SocialModule>().Initialize());
        _game.Finish(_game.Get<ILoginModule>().Login());
        string me = _game.Get<ILoginModule>().LoginData!.UserData!.UserId;
        string path = $"users/{me}/onlinetime";
        var database = _game.Get<DatabaseManager>();
        // The name is asked for rather than written out, so the test follows whichever data
        // service is registered.
        string name = DatabaseManager.GetServiceName(_game.Get<IDataService>());
        var read = new List<long>();
        _game.Finish(WriteAndRead());
        // Only the sign is checked, so the test does not ask that the 1 and the 2 come back as
        // they were written.
        Assert.Equal([true, true], read.Select(time => time > 0));
        string? failure = null;
        _game.Finish(AskNobody());
        Assert.Equal("Service with identifier nobody is not registered.", failure);

        var lines = new List<string>();
        _game.Get<LocalLog>().Written += lines.Add;
        // Services are registered under their class name, so nameof keeps this right when a class
        // is renamed.
        var analytics = _game.Get<AnalyticsEventsManager>().GetService(nameof(CloudbaseAnalyticsService))!;
        analytics.TrackEvent("turn", new Dictionary<string, object> { ["times"] = 2.5 });
        analytics.SetUserProperty("side", 3);
        // This service writes numbers in quotes, as text.
        Assert.Equal(["event turn times=\"2.5\"", "property side=\"3\""], lines);

        var configurations = _game.Get<RemoteConfigsManager>();
        var configuration = (CloudbaseRemoteConfigService)configurations.GetService(nameof(CloudbaseRemoteConfigService))!;
        IReadOnlyList<string> keys = [];
        _game.Finish(Renew());
        Assert.Contains(RemoteConfigKeys.FreeRideInterstitialDelay, keys);
        Assert.Equal(360, configuration.GetConfigValue<int>(RemoteConfigKeys.FreeRideInterstitialDelay));
        // A service may be registered under a second name, and both lead to the same object.
        configurations.RegisterService("other", configuration);
        Assert.Same(configuration, configurations.GetService("other"));

        async Task WriteAndRead()
        {
            // Each call names its service. The manager looks it up by that name, and an unknown
            // one ends in the InvalidOperationException checked by AskNobody.
            await database.CreateDataAsync(path, 1, name);
            read.Add(await database.GetDataAsync<long>(path, name));
            await database.UpdateDataAsync(path, 2, name);
            read.Add(await database.GetDataAsync<long>(path, name));
            // This path is not the one written above; the test itself stores nothing there, and
            // deleting still reports success.
            Assert.True(await database.DeleteDataAsync($"multiplayer/{me}", name));
        }

        async Task Renew()
        {
            // Applying is tried only if the fetch succeeded, and the keys are read after both.
            Assert.True(await configuration.FetchConfigsAsync(TimeSpan.Zero) && await configuration.ApplyConfigsAsync());
            keys = await configuration.GetConfigKeys();
        }

        async Task AskNobody() =>
            failure = (await Assert.ThrowsAsync<InvalidOperationException>(() => database.DeleteDataAsync(path, "nobody"))).Message;
    }

    [Fact]
    public void What_the_social_network_may_know_waits_until_it_is_ready()
    {
        var network = new Network();
        var manager = new SocialNetworkManager([network], _game.Log);
        manager.Initialize(_game.Get<SocialModule>());
        manager.SetChildDirected(true);
        // The network is not ready yet, so the manager has asked it to initialize and holds back
        // everything else, including the choice just made for a child.
        Assert.Equal(["initialize"], network.Heard);
        network.Complete();
        manager.OnApplicationPause(false);
        manager.SetAdvertiserTrackingEnabled(true);
        // Completion releases what was held back: activation first, then logging and tracking
        // switched off and the data option set. From then on calls pass straight through:
        // returning from a pause activates again, and tracking is set at once.
        Assert.Equal(["initialize", "activate", "log False", "track False", "options LDU", "activate", "track True"], network.Heard);
    }

    [Fact]
    public void Nobody_can_lose_his_name()
    {
        var validator = new PlayerInfoValidator();
        // A complete player passes without an exception, which shows that the refusal below is due
        // to the name.
        validator.Validate(new PlayerInfo("anna", "Anna", avatarId: 3));
        var refusal = Assert.Throws<CallFailed>(() => validator.Validate(new PlayerInfo("anna", "")));
        Assert.Equal("ThrowException.Validate : nickname param is empty", refusal.Message);
    }

    [Fact]
    public void An_invitation_into_a_session_is_checked_before_it_is_sent()
    {
        var validator = new SessionInvitePush.RequestDataValidator();
        // The checks run in a fixed order and stop at the first failure: target, then push data,
        // then room name. Each request here supplies one thing more than the last and so reaches
        // the next check.
        Assert.Equal("ThrowException.Validate : TargetUserId param is empty", Refusal(new() { SenderUserId = "a" }));
        Assert.Equal("ThrowException.Validate : pushData param is empty", Refusal(new() { SenderUserId = "a", TargetUserId = "b" }));
        Assert.Equal(
            "ThrowException.Validate : pushData.roomname param is empty",
            Refusal(
                new()
                {
                    SenderUserId = "a",
                    TargetUserId = "b",
                    PushData = new(null, null),
                }
            )
        );
        var good = new SessionInvitePush.RequestData
        {
            SenderUserId = "a",
            TargetUserId = "b",
            PushType = "other",
            PushData = new("", null),
        };
        Assert.Null(Refusal(good));
        // Validate does more than check: it overwrites the push type, so "other" does not survive.
        Assert.Equal("multiplayer_invite", good.PushType);
        // The lookup minds upper and lower case, and an unfamiliar text gives UNKNOWN instead of
        // an exception.
        Assert.Equal(
            (GameInviteType.FRIEND_REQUEST, GameInviteType.UNKNOWN),
            (GameInviteTypeExtensions.Get("friend_request"), GameInviteTypeExtensions.Get("FRIEND_REQUEST"))
        );

        // Returns the message of a refusal, or null if the data passed. Only CallFailed is caught,
        // so any other exception fails the test.
        string? Refusal(SessionInvitePush.RequestData data)
        {
            try
            {
                validator.Validate(data);
                return null;
            }
            catch (CallFailed e)
            {
                return e.Message;
            }
        }
    }

    [Fact]
    public void A_link_reaches_one_screen_once()
    {
        // The leading question mark is skipped, %20 becomes a space, and a key without an equals
        // sign is kept.
        Assert.Equal(new() { ["inviteid"] = "a b", ["x"] = "" }, PastedLinks.ParseQueryString("?inviteid=a%20b&x"));
        _game.Finish(_game.Get<SocialModule>().Initialize());
        var (links, handler) = (_game.Get<PastedLinks>(), _game.Get<DeepLinksHandler>());
        var heard = new List<string>();
        // Nobody listens yet, so the links wait, and the second replaces the first.
        links.Receive("movaria:invite?inviteid=1");
        links.Receive("movaria:invite?inviteid=2");
        handler.CheckAndHandleDeepLinkOnce(parameters => heard.Add($"first {parameters["inviteid"]}"));
        handler.CheckAndHandleDeepLinkOnce(parameters => heard.Add($"second {parameters["inviteid"]}"));
        links.Receive("movaria:invite?inviteid=3");
        // The first handler takes the waiting link 2 and is then done. The second finds nothing
        // left, waits, and gets link 3, which the first no longer hears.
        Assert.Equal(["first 2", "second 3"], heard);
    }

    [Fact]
    public async Task Link_services_make_links_and_tell_who_came_by_one()
    {
        var service = new LinkService();
        var settings = new LinkServiceSettings("https://go.example/", "https://example.org/play?{0}={1}");
        // Both providers share one link service, so a single received link is told by each of
        // them, and their answers can be compared.
        IProvider[] providers = [new CloudbaseLinks(settings, service, _game.Log), new AttriboLinks(settings, service)];
        var heard = new List<string>();
        foreach (var provider in providers)
        {
            // The package name given here turns up later in the long link.
            provider.Initialize(new DeepLinksSettings(AndroidPackageName: "movaria.phone"));
            provider.OnDeepLinkReceived += parameters => heard.Add(string.Join(' ', parameters.Select(part => $"{part.Key}={part.Value}")));
        }

        service.Receive(new Uri("https://example.org/play?inviteid=a%20b&x="));
        Assert.Equal(["inviteid=a b x=", "inviteid=a b x="], heard);
        // Asked for a short link, the first provider gets one from the service, while the second
        // fills in the address pattern itself and escapes the space. Without a value neither makes
        // a link.
        foreach (
            var (provider, value, link) in ((IProvider, string, string)[])
                [
                    (providers[0], "a b", "https://go.example/short"),
                    (providers[1], "a b", "https://example.org/play?inviteid=a%20b"),
                    (providers[0], "", ""),
                    (providers[1], "", ""),
                ]
        )
            Assert.Equal(link, await provider.CreateDeepLink("inviteid", value, getShortLink: true));
        // With the service out of reach the short link fails, and the first provider falls back to
        // the long one instead of passing the failure on.
        service.IsAway = true;
        Assert.Equal(
            "https://go.example/?app=movaria.phone&link=https://example.org/play?inviteid=7",
            await providers[0].CreateDeepLink("inviteid", "7", true)
        );
        // The two providers judge the same address differently: only the second takes it for a
        // short link.
        Assert.Equal([false, true], providers.Select(provider => provider.IsShortLink("https://go.example/?link=7")));
    }

    private sealed class LinkService : ILinkService
    {
        public event Action<Uri?>? OnLinkReceived;

        public bool IsAway { get; set; }

        public void Receive(Uri link) => OnLinkReceived?.Invoke(link);

        public string BuildLong(Uri link, string uriPrefix, DeepLinksSettings app) => $"{uriPrefix}?app={app.AndroidPackageName}&link={link}";

        /// <summary>
        /// The failure comes inside the task, as it would from a real request, so it shows up when
        /// the provider awaits it.
        /// </summary>
        public Task<string> BuildShort(Uri link, string uriPrefix, DeepLinksSettings app) =>
            IsAway ? Task.FromException<string>(new HttpRequestException("away")) : Task.FromResult($"{uriPrefix}short");
    }

    private sealed class Network : ISocialNetwork
    {
        private Action? _onComplete;

        public List<string> Heard { get; } = [];

        public bool IsInitialized { get; private set; }

        public void Complete()
        {
            // Set before the callback runs, so a manager that asks during the callback already
            // finds the network ready. Initialize must have been called before, since it supplies
            // the callback.
            IsInitialized = true;
            _onComplete!();
        }

        public void Initialize(Action onComplete)
        {
            _onComplete = onComplete;
            Heard.Add("initialize");
        }

        public void ActivateApp() => Heard.Add("activate");

        public void SetAdvertiserTrackingEnabled(bool enabled) => Heard.Add($"track {enabled}");

        public void SetAutoLogAppEventsEnabled(bool enabled) => Heard.Add($"log {enabled}");

        public void SetDataProcessingOptions(params string[] options) => Heard.Add($"options {string.Join(' ', options)}");
    }
}
