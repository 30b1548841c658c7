using Microsoft.Extensions.DependencyInjection;
using Microsoft.Extensions.DependencyInjection.Extensions;
using Movaria.Game.Economy;
using Movaria.Game.Online;
using Movaria.Game.Online.Accounts;
using Movaria.Game.Online.Saves;
using Movaria.Game.Saving;
using Movaria.Services.Requests;

namespace Movaria.Game.Tests.Online;

/// <summary>An account that is joined to an identity elsewhere.</summary>
public sealed class SignInTests : IDisposable
{
    private readonly DirectoryInfo _saves = Directory.CreateTempSubdirectory();
    private readonly List<string> _events = [];

    /// <summary>Whether the provider shows the player a page of its own, in place of giving a credential at once.</summary>
    private bool _asksItself;

    public void Dispose() => _saves.Delete(recursive: true);

    [Fact]
    public void Sign_in_handlers_have_their_tools()
    {
        Assert.Equal([0, 0, 28], ((int[])[-3, 0, 28]).Select(length => LoginUtils.GenerateRandomString(length).Length));
        Assert.Equal(DateTime.UnixEpoch.AddSeconds(1_000_000_000), IdTokenDecoder.DecodeJwt("e30.eyJleHAiOjEwMDAwMDAwMDB9.x"));
        Assert.Throws<ArgumentException>(() => IdTokenDecoder.DecodeJwt("e30.e30"));
    }

    [Fact]
    public void A_player_finds_his_account_again_on_a_new_installation_if_he_wants()
    {
        string annas;
        using (var game = Start("Password", out var login))
        {
            annas = Answer(game, login.Login()).UserData!.UserId;
            Assert.Equal("Provider not found", Answer(game, game.Get<LoginFlow>().LinkWith("Nobody")).Error);
            Assert.Null(Answer(game, game.Get<LoginFlow>().LinkWith("Password")).Error);
            // Linked already: no fault.
            Assert.Null(Answer(game, game.Get<LoginFlow>().LinkWith("Password")).Error);
            Assert.True(game.Get<LoginFlow>().LoggedInAndLinkedWith("Password") && !login.IsLoggedInAsAnonymous);
            game.Get<PersistentDataManager>().GetData<EconomyData>().Money = 777;
            Assert.Equal(Reply.Yes, Answer(game, game.Get<CloudSaveKeeper>().Save()));
        }

        Reinstall();
        _asksItself = true;
        using (var game = Start("Password", out var login))
        {
            var flow = game.Get<LoginFlow>();
            Func<Task<bool>>? takeProgress = null;
            game.Get<CloudSaveKeeper>().OtherProgressFound += take => takeProgress = take;
            string guest = Answer(game, login.Login()).UserData!.UserId;
            foreach (var configuration in (LinkConfiguration?[])[null, new(() => Task.FromResult(SelectionOption.NO))])
                Assert.False(Answer(game, flow.LinkWith("Password", configuration)).HasUserChanged);
            var turnedBack = Answer(game, flow.LinkWith("Password", new(() => throw new OperationCanceledException("Not now"))));
            Assert.Equal((ResponseErrorCode.Exception, "Not now"), (turnedBack.ErrorCode, turnedBack.Error));
            // Who has said no stays a guest, also through another sign-in and a sign-out.
            Assert.Equal(guest, Answer(game, login.Login()).UserData!.UserId);
            Assert.False(Answer(game, login.Logout()).HasFailed);
            Assert.Equal(guest, Answer(game, login.Login()).UserData!.UserId);

            _events.Clear();
            var linked = Answer(game, flow.LinkWith("Password", new(() => Task.FromResult(SelectionOption.YES))));
            Assert.Equal((true, annas, annas), (linked.HasUserChanged, linked.UserId, login.LoginData!.UserData!.UserId));
            Assert.Equal(["Started", "Finished"], _events);
            // The progress of that account comes only when he says so.
            Assert.NotEqual(777, game.Get<PersistentDataManager>().GetData<EconomyData>().Money);
            Assert.True(Answer(game, takeProgress!()));
            Assert.Equal(777, game.Get<PersistentDataManager>().GetData<EconomyData>().Money);
            var gone = Answer(game, game.Get<GetUserById.Request>().Call(new UserRequestData { UserId = guest }));
            Assert.Null(gone.UserData);

            // Signing out takes off the identity; the installation stays with the account.
            Assert.False(Answer(game, login.Logout()).HasFailed);
            Assert.True(login.IsLoggedInAsAnonymous && !flow.LoggedInAndLinkedWith("Password"));
            Assert.Equal(annas, Answer(game, login.Login()).UserData!.UserId);
        }
    }

    [Fact]
    public void Only_the_first_start_asks_the_systems_game_services()
    {
        string annas;
        using (var game = Start("Password", out var login))
        {
            annas = Answer(game, login.Login()).UserData!.UserId;
            Answer(game, game.Get<LoginFlow>().LinkWith("Password"));
        }

        Reinstall();
        using (var game = Start(nameof(ProviderType.GameServices), out var login))
        {
            Assert.Equal(annas, Answer(game, login.Login()).UserData!.UserId);
            var module = Assert.IsType<GameLoginModule>(login);
            Assert.Null(Answer(game, module.LinkWith(ProviderType.GameServices)).Error);
            Assert.True(module.LoggedInAndLinkedWith(ProviderType.GameServices));
        }

        Reinstall();
        using var refused = new GameHost(OnlineServices.Add);
        var lines = new List<string>();
        refused.Log.Written += entry => lines.Add(entry.Message);
        var guest = Begin(refused);
        Assert.False(Answer(refused, guest.Login()).HasFailed);
        Assert.False(Answer(refused, guest.Login()).HasFailed);
        Assert.Single(lines, "Failed to log in to the game services. Status: Unavailable");
    }

    [Fact]
    public void An_account_can_be_deleted_without_a_word()
    {
        using var game = new GameHost(OnlineServices.Add);
        Begin(game);
        var flow = new PlainFlow(game);
        game.Finish(flow.Initialize(game.Get<SocialModule>()));
        flow.OnAccountDeleting += (state, _) => _events.Add($"{state}");
        string user = Answer(game, flow.Login()).UserData!.UserId;
        Assert.True(Answer(game, flow.DeleteSilently()).Deleted);
        Assert.Empty(_events);
        Assert.Equal((null, user), (flow.LoginData, Answer(game, flow.Login()).UserData!.UserId));
    }

    [Fact]
    public async Task The_code_of_the_game_services_goes_into_the_credential_only()
    {
        using var game = new GameHost(OnlineServices.Add);
        var services = new Services();
        var handler = new GameServicesSignInHandler(services, game.Get<Preferences>(), game.Log);
        Assert.Equal("code 1", (await handler.GetCredential())!.Password);
        services.Status = GameServicesStatus.Canceled;
        var failure = await Assert.ThrowsAsync<InvalidOperationException>(handler.GetCredential);
        Assert.Equal("[GameServicesLoginHandler] GameServices SignIn failed", failure.Message);
        Assert.False(handler.IsLinked || handler.LoggedInAndLinked);
    }

    private GameHost Start(string provider, out ILoginModule login)
    {
        var game = new GameHost(
            services =>
            {
                OnlineServices.Add(services);
                services.RemoveAll<ISignInHandler>();
                services.AddSingleton<ISignInHandler>(all => new PasswordHandler(
                    provider,
                    _asksItself,
                    all.GetRequiredService<Preferences>(),
                    all.GetRequiredService<Log>()
                ));
            },
            new GameOptions { SaveFolder = _saves.FullName }
        );
        login = Begin(game);
        login.OnLoggingIn += (state, _) => _events.Add($"{state}");
        return game;
    }

    private static ILoginModule Begin(GameHost game)
    {
        game.Finish(game.Get<SocialModule>().ReadConfiguration());
        game.Finish(game.Get<SocialModule>().Initialize());
        return game.Get<ILoginModule>();
    }

    private void Reinstall()
    {
        foreach (
            var file in _saves.GetFiles("*", SearchOption.AllDirectories).Where(file => !file.Name.StartsWith("online.db", StringComparison.Ordinal))
        )
            file.Delete();
    }

    private static T Answer<T>(GameHost game, Task<T> call)
    {
        T? answer = default;
        game.Finish(Take());
        return answer!;

        async Task Take() => answer = await call;
    }

    private sealed class PlainFlow(GameHost game)
        : DefaultLoginFlow(
            game.Get<LoginUser.DefaultRequest>(),
            game.Get<DeleteUser.Request>(),
            [],
            game.Get<InternetTime>(),
            game.Get<LoginSettings>(),
            game.Get<Preferences>(),
            game.Log
        )
    {
        public Task<DeleteUser.ResponseData> DeleteSilently() => DeleteAccountSilent(CancellationToken.None);
    }

    private sealed class PasswordHandler(string provider, bool asksItself, Preferences preferences, Log log) : BaseSignInHandler(preferences, log)
    {
        private readonly Preferences _preferences = preferences;

        public override string ProviderName => provider;

        protected override string KeystashLoginToken => "password_token";

        protected override string AuthProviderId => CloudbaseAuth.PasswordProvider;

        public override Task<AuthCredential?> GetCredential() => Task.FromResult(asksItself ? null : Find());

        public override Task<FederatedProvider?> GetProvider() => Task.FromResult<FederatedProvider?>(new(_ => Task.FromResult(Find()!)));

        private AuthCredential? Find()
        {
            _preferences.Set(KeystashLoginToken, 1);
            return new(CloudbaseAuth.PasswordProvider, "anna", "a long password");
        }
    }

    private sealed class Services : IGameServices
    {
        private int _codes;

        public GameServicesStatus Status { get; set; }

        public string ServerAuthCode => $"code {++_codes}";

        public Task<GameServicesStatus> Authenticate() => Task.FromResult(Status);

        public void SignOut() { }
    }
}
