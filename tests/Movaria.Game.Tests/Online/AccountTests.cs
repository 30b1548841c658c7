using Microsoft.Extensions.DependencyInjection;
using Movaria.Game.Economy;
using Movaria.Game.Online;
using Movaria.Game.Online.Accounts;
using Movaria.Game.Online.Friends;
using Movaria.Game.Online.Notifications;
using Movaria.Game.Online.Saves;
using Movaria.Game.Online.Watching;
using Movaria.Game.Profile;
using Movaria.Game.Progress;
using Movaria.Game.Saving;
using Movaria.Game.Startup;
using Movaria.Services;
using Movaria.Services.Accounts;
using Movaria.Services.Clients;
using Movaria.Services.Requests;
using AppLifecycle = Movaria.Game.Core.AppLifecycle;

namespace Movaria.Game.Tests.Online;

/// <summary>The online services as the game has them without a server.</summary>
public sealed class AccountTests : IDisposable
{
    private readonly GameHost _game = GameSetup.Create(new GameOptions());
    private readonly List<string> _phases = [];

    public void Dispose() => _game.Dispose();

    [Fact]
    public void TheSamePlayerIsSignedInAgainUntilHeDeletesHisAccount()
    {
        var login = Start();
        login.OnLoggingIn += (state, _) => _phases.Add($"in {state}");
        login.OnAccountDeleting += (state, _) => _phases.Add($"delete {state}");
        string first = SignIn(login);
        Assert.Equal(first, SignIn(login));
        Assert.Equal(["in Started", "in Finished", "in Started", "in Finished"], _phases);
        Assert.True(login.IsLoggedInAsAnonymous && login.LoginFinishedTask.IsCompleted);

        _phases.Clear();
        // What others have to do first may fail; then the account stays.
        bool isReady = false;
        login.PreLogoutTasks.Add(_ => isReady ? Task.CompletedTask : throw new InvalidOperationException("not yet"));
        Assert.True(Answer(login.DeleteAccount()).HasFailed);
        isReady = true;
        Assert.Null(Answer(login.DeleteAccount()).Error);
        Assert.Equal(["delete Started", "delete Failed", "delete Started", "delete Finished"], _phases);
        Assert.Null(login.LoginData);
        Assert.Equal(ResponseErrorCode.UnAuthenticated, Answer(login.DeleteAccount()).ErrorCode);
        Assert.Equal(first, SignIn(login));
    }

    /// <summary>He has chosen it before he came to this server, and friends will look for it.</summary>
    [Fact]
    public void A_new_account_bears_the_name_that_the_player_has_chosen()
    {
        _game.Get<Preferences>().Set(LoginConstants.PlayerNickname, "Anna");
        SignIn(Start());
        var me = _game.Get<FriendsModuleRefs>();
        Assert.Equal("Anna", me.LocalUserNickname);

        // What nobody can see is left out, and the player sees the same name as the others.
        Assert.Equal(Reply.Yes, Answer(me.Rename(" Jo\u200B ")));
        Assert.Equal("Jo", me.LocalUserNickname);
    }

    [Fact]
    public void An_account_that_is_gone_already_counts_as_deleted()
    {
        var login = Start();
        SignIn(login);
        login.OnAccountDeleting += (state, _) => _phases.Add($"{state}");
        // The back end does it, but the answer comes too late.
        Assert.ThrowsAny<OperationCanceledException>(() => Answer(login.DeleteAccount(new CancellationToken(canceled: true))));
        Assert.NotNull(login.LoginData);

        Assert.False(Answer(login.DeleteAccount()).HasFailed);
        Assert.Null(login.LoginData);
        Assert.Equal(["Started", "Failed", "Started", "Finished"], _phases);
    }

    [Fact]
    public void A_sign_in_that_has_failed_is_tried_again()
    {
        var login = _game.Get<ILoginModule>();
        bool isAway = true;
        login.PostLoginTasks.Add(_ => isAway ? throw new IOException("the server is away") : Task.CompletedTask);
        _game.Finish(_game.Get<SocialModule>().ReadConfiguration());
        GameRoot.InitGO();
        _game.StepFor(5);
        Assert.True(login.LoginData!.HasFailed);
        isAway = false;
        _game.StepFor(10);
        Assert.True(login.IsLoginFinished);
    }

    [Fact]
    public void Who_needs_the_server_is_signed_in_at_once_and_anew_after_deleting_his_account()
    {
        var login = _game.Get<ILoginModule>();
        int tries = 0;
        bool isAway = true;
        login.PostLoginTasks.Add(_ =>
        {
            tries++;
            return isAway ? throw new IOException("the server is away") : Task.CompletedTask;
        });
        _game.Finish(_game.Get<SocialModule>().ReadConfiguration());
        GameRoot.InitGO();
        _game.StepFor(11);
        Assert.Equal(2, tries);

        isAway = false;
        var friends = _game.Get<FriendsModuleRefs>();
        // Both wait for the same try.
        friends.Refresh();
        Assert.Equal((Reply.No, null), Answer(friends.FindPlayer("anna")));
        Assert.Equal((3, "FRIENDS_NONE"), (tries, friends.WhyNobody));

        Assert.True(Answer(login.DeleteAccount()).Deleted);
        Assert.True(_game.StepUntil(() => friends.IsSignedIn && friends.IsFriendsListReady, 1));
        Assert.Equal(Reply.Yes, Answer(friends.Rename("Jo")));

        // On another machine of his.
        using var other = new LocalCloud(new Lazy<Backend>(() => _game.Get<CloudChoice>().Own!), _game.Dispatcher.InBackground<object?>);
        DeleteThere();
        Assert.Equal((Reply.No, null), Answer(friends.FindPlayer("anna")));
        Assert.StartsWith("Driver ", friends.LocalUserNickname);

        // The game has heard of it when he deletes the account here, too.
        DeleteThere();
        HearOfIt();
        Assert.True(Answer(login.DeleteAccount()).Deleted);
        Assert.True(_game.StepUntil(() => friends.IsSignedIn, 1));

        // Who wants a room asks who he is, and isn't told a user that is gone.
        DeleteThere();
        HearOfIt();
        var me = Answer(login.FindUser());
        Assert.Equal(me!.UserId, _game.Get<SocialModule>().Cloud.UserId);

        void DeleteThere()
        {
            _game.Finish(SignInThere());
            Assert.Equal(friends.LocalUserId, other.UserId);
            _game.Finish(other.Ask<object>("login-deleteUser", new { other.UserId }));
        }

        void HearOfIt()
        {
            var cloud = _game.Get<SocialModule>().Cloud;
            Assert.Throws<CallFailed>(() => _game.Finish(cloud.Write($"users/{friends.LocalUserId}/onlinetime", 1)));
            Assert.False(cloud.IsSignedIn);
        }

        async Task SignInThere() => await other.SignIn(await _game.Get<CloudChoice>().FindInstallation());
    }

    [Fact]
    public void Services_hear_when_the_player_turns_to_another_window()
    {
        var ears = new Ears();
        using var game = new GameHost(services =>
        {
            OnlineServices.Add(services);
            services.AddSingleton<AppLifecycle>().AddSingleton<IAppEventsHandler>(ears);
        });
        game.Finish(game.Get<SocialModule>().ReadConfiguration());
        GameRoot.InitGO();
        Assert.True(game.StepUntil(() => game.Get<ILoginModule>().IsLoginFinished));
        game.Get<AppLifecycle>().SetPaused(true);
        game.Get<AppLifecycle>().SetPaused(false);
        Assert.Equal(["focus False", "pause True", "focus True", "pause False"], ears.Heard);
    }

    [Fact]
    public void FriendsSeeASessionAsLongAsThePlayerIsInIt()
    {
        var login = Start();
        string me = SignIn(login);
        var presence = _game.Get<PlayerPresence>();
        var times = new List<long>();
        var changed = new ValueChanged<long>();
        changed.OnValueChanged += times.Add;
        using var listener = presence.GetOnlineTimeListener(me)!;
        listener.AddListener(changed);

        presence.JoinMultiplayer(new PresenceData { Roomname = "harbour" });
        _game.StepFor(0.5f);
        Assert.True(presence.IsOnline && Assert.Single(times) > 0);
        // The next sign of life comes after ten seconds.
        _game.Get<SocialModule>().Update(9);
        _game.Get<SocialModule>().Update(2);
        _game.StepFor(0.5f);
        Assert.Equal(2, times.Count);
        _game.Finish(presence.ExitMultiplayer());
        _game.StepFor(0.5f);
        Assert.Equal((3, 0), (times.Count, times[^1]));

        // Pointed to another path it hears nothing more of this one, and a listener that fails harms nobody.
        _game.Get<SocialModule>().UpdateDataListener(listener, $"friends/{me}/timeupdated");
        presence.JoinMultiplayer(new PresenceData());
        _game.StepFor(0.5f);
        Assert.Equal(3, times.Count);

        var plain = new DefaultMultiplayerModule(
            login,
            _game.Get<DeleteSentMultiplayerInvites.Request>(),
            _game.Get<InternetTime>(),
            new MultiplayerSettings(),
            _game.Log
        );
        plain.JoinMultiplayer(new MultiplayerData());
        Assert.True(plain.IsOnline);
        Assert.Equal(
            ["LoginModule", "MultiplayerModule", "PushNotificationsModule", "DefaultMultiplayerModule"],
            ((Module[])[(Module)login, presence, _game.Get<PushNotificationsModule>(), plain]).Select(module => module.ModuleName)
        );
    }

    [Fact]
    public void Only_a_friends_messages_arrive()
    {
        var login = Start();
        var messages = new PushNotificationsModule(login, _game.Log);
        _game.Finish(messages.Initialize(_game.Get<SocialModule>()));
        var heard = new List<PushNotificationData>();
        messages.OnNotificationReceived += heard.Add;
        string me = SignIn(login);
        var friends = _game.Get<FriendsModuleRefs>();
        // In the game's own time, else a busy machine could be too slow for him.
        using var ben = new LocalCloud(new Lazy<Backend>(() => _game.Get<CloudChoice>().Own!), _game.Dispatcher.InBackground<object?>);
        _game.Finish(ben.SignIn(new Installation()));

        AskForFriendship();
        Assert.Equal(Reply.Yes, Answer(friends.Deny(ben.UserId)));
        Assert.Equal(Reply.No, Answer(friends.Accept(ben.UserId)));
        Assert.Throws<CallFailed>(Send);
        AskForFriendship();
        Assert.Equal(Reply.Yes, Answer(friends.Accept(ben.UserId)));
        Send();
        Assert.True(_game.StepUntil(() => heard.Count > 0));
        var message = Assert.Single(heard);
        Assert.Equal(("hello", """{"roomname":"harbour"}"""), (message.PushType, message.PushData));
        Assert.Contains(ben.UserId, message.UserData);

        void AskForFriendship() => _game.Finish(ben.Ask<object>("friends-sendFriendRequest", new { senderUserId = ben.UserId, targetUserId = me }));

        void Send() =>
            _game.Finish(
                ben.Ask<object>(
                    "pushNotifications-sendPushNotification",
                    new
                    {
                        senderUserId = ben.UserId,
                        targetUserId = me,
                        pushType = "hello",
                        pushData = new { roomname = "harbour" },
                    }
                )
            );
    }

    [Fact]
    public void A_copy_of_the_progress_is_made_without_a_word_when_a_feature_asks()
    {
        var login = Start();
        var copy = _game.Get<CloudSaveKeeper>();
        string me = SignIn(login);
        Assert.True(Answer(_game.Get<LoadCloudSaveRequest>().Call(new UserRequestData { UserId = me })).HasFailed);
        // Who loads while it is being saved gets an answer of his own.
        _game.Get<Messenger>().Publish(Topics.UI.SAVE);
        int loaded = 0;
        _game.Get<Messenger>().Subscribe(Topics.CloudSave.CLOUD_DATA_LOADED, () => loaded++);
        Assert.Equal(Reply.Yes, Answer(copy.Load()));
        Assert.Equal(1, loaded);
        Assert.NotEmpty(Answer(_game.Get<LoadCloudSaveRequest>().Call(new UserRequestData { UserId = me })).GameState!.EconomyInfo!);
    }

    [Fact]
    public void A_copy_that_holds_more_than_the_game_is_replaced_only_on_purpose()
    {
        SignIn(Start());
        var copy = _game.Get<CloudSaveKeeper>();
        var saves = _game.Get<PersistentDataManager>();
        Assert.Equal(Reply.No, Answer(copy.Load()));
        saves.GetData<LeaderboardData>().distanceDriven = 12.3456789;
        saves.GetData<EconomyData>().Money = 500;
        Assert.Equal((Reply.Yes, Reply.Yes), (Answer(copy.Save()), Answer(copy.Save())));

        saves.GetData<EconomyData>().Money = 499;
        Assert.Equal(Reply.No, Answer(copy.Save()));
        // He has driven on and paid for the petrol.
        saves.GetData<LeaderboardData>().distanceDriven++;
        Assert.Equal(Reply.Yes, Answer(copy.Save()));

        saves.DeleteAllData();
        Assert.Equal(Reply.No, Answer(copy.Save()));
        Assert.Equal(Reply.Yes, Answer(copy.Load()));
        Assert.Equal(13.3456789, saves.GetData<LeaderboardData>().distanceDriven);
        saves.DeleteAllData();
        Assert.Equal((Reply.Yes, Reply.Yes), (Answer(copy.SaveAnyway()), Answer(copy.Save())));
    }

    [Theory]
    [InlineData("cut")]
    [InlineData("random")]
    [InlineData("zeros")]
    public void A_damaged_file_of_the_copy_is_set_aside_and_a_new_copy_can_be_saved(string damage)
    {
        var folder = Directory.CreateTempSubdirectory();
        string file = Path.Combine(folder.FullName, "online.db");
        try
        {
            Save();
            byte[] bytes = File.ReadAllBytes(file);
            if (damage == "random")
                new Random(1).NextBytes(bytes);
            File.WriteAllBytes(
                file,
                damage == "cut" ? bytes[..(bytes.Length / 2)]
                    : damage == "zeros" ? new byte[bytes.Length]
                    : bytes
            );
            Save();
            Assert.True(File.Exists($"{file}.damaged"));
        }
        finally
        {
            folder.Delete(recursive: true);
        }

        void Save()
        {
            using var game = GameSetup.Create(new GameOptions { SaveFolder = folder.FullName });
            game.Finish(game.Get<SocialModule>().ReadConfiguration());
            game.Finish(game.Get<SocialModule>().Initialize());
            var reply = Reply.None;
            game.Finish(Take());
            Assert.Equal(Reply.Yes, reply);

            async Task Take() => reply = await game.Get<CloudSaveKeeper>().Save();
        }
    }

    [Fact]
    public void Who_plays_far_away_is_told_that_he_is_offline()
    {
        var notice = _game.World.Create("Connection").Add(new UINoInternetConnection());
        foreach (bool isConnected in (bool[])[true, false, true, false])
        {
            notice.IsConnected = isConnected;
            _game.StepFor(1);
            Assert.Equal(isConnected, !notice.IsOpen);
        }

        // Nobody looks.
        _game.Get<AppLifecycle>().SetPaused(true);
        notice.IsConnected = true;
        _game.StepFor(1);
        Assert.True(notice.IsOpen);
    }

    [Fact]
    public void WhoTurnsAwayIsRemindedLater_UnlessHeComesBack()
    {
        _game.Finish(_game.Get<SocialModule>().ReadConfiguration());
        _game.Get<RemoteLinks>().CanUseNotifications = true;
        _game.Get<PushNotificationScheduler>().ConfigureFromRemote(new NotificationsRemoteConfig());
        _game.Finish(_game.Get<PushNotificationService>().RequestPermission());
        GameRoot.InitGO();
        PushNotificationHolder.InitGO();
        _game.StepFor(1);

        var planned = _game.Get<NotificationCentre>().Scheduled;
        _game.Get<AppLifecycle>().SetPaused(true);
        Assert.Equal(4, planned.Count);
        _game.Get<AppLifecycle>().SetPaused(false);
        Assert.Empty(planned);
    }

    [Fact]
    public void OneChoiceAnswersAllWhoHaveAskedWithWhatToSignIn()
    {
        var panel = _game.World.Create("Sign in").Add(new SignInPanel());
        _game.StepFor(0.1f);
        Task<ProviderType>[] questions = [panel.ShowAsync(SupportSettings.Default), panel.ShowAsync(new(true, true, true))];
        _game.StepFor(1);
        Assert.DoesNotContain(questions, question => question.IsCompleted);

        panel.OnBackPressed();
        _game.StepFor(1);
        Assert.False(panel.IsOpen);
        Assert.All(questions, question => Assert.Equal(ProviderType.None, Answer(question)));
    }

    private ILoginModule Start()
    {
        var root = _game.Get<SocialModule>();
        _game.Finish(root.ReadConfiguration());
        _game.Finish(root.Initialize());
        return _game.Get<ILoginModule>();
    }

    private string SignIn(ILoginModule login) => Answer(login.Login()).UserData!.UserId;

    private T Answer<T>(Task<T> call)
    {
        T? answer = default;
        _game.Finish(Take());
        return answer!;

        async Task Take() => answer = await call;
    }

    private sealed class Ears : IAppEventsHandler
    {
        public List<string> Heard { get; } = [];

        public void OnApplicationFocus(bool hasFocus) => Heard.Add($"focus {hasFocus}");

        public void OnApplicationPause(bool pauseStatus) => Heard.Add($"pause {pauseStatus}");
    }
}
