/*
 * Checks how a player gets into a room, and what he is told when he doesn't. One test compares
 * configurations with rooms directly; the others start a game, let it enter the multiplayer state
 * or join a session, and step it until loading has settled. Failures come from replaced doors, a
 * small local HTTP server or a link broken on purpose. Most of these tests expect the garage, a
 * LoadException with the right text key and a popup, while the last two expect the player to end
 * up in another room.
 */
using System.Net;
using System.Text.Json;
using Movaria.Game.Loading;
using Movaria.Game.Multiplayer;
using Movaria.Game.Multiplayer.Joining;
using Movaria.Game.Online;
using Movaria.Game.Startup;
using Movaria.Game.States;
using Movaria.Services;
using Movaria.Services.Clients;
using Movaria.Session;
using Movaria.Session.Links;
using Movaria.Session.Rooms;
using Movaria.Session.Scenes;

namespace Movaria.Game.Tests.Multiplayer;

public sealed class JoiningTests
{
    private static readonly SessionConfiguration InEnglish = new() { SceneIndex = 11, LanguageCode = 0 };

    [Fact]
    public void PlayersMeetByMapAndLanguage_AndStayOutOfFullAndPrivateRooms()
    {
        // The room carries the properties of InEnglish itself, so each refusal below comes from
        // the one thing that its line changes.
        var room = new RoomInfo("evening drive", InEnglish.GetProperties(), Players: 2, MaxPlayers: 8, HasPassword: false);

        Assert.True(InEnglish.IsMetBy(room));
        Assert.False((InEnglish with { LanguageCode = 3 }).IsMetBy(room));
        Assert.False((InEnglish with { SceneIndex = 0 }).IsMetBy(room));
        Assert.False(InEnglish.IsMetBy(room with { Players = 8 }));
        Assert.False(InEnglish.IsMetBy(room with { HasPassword = true }));
        var closed = InEnglish with { Private = true, Password = "secret" };
        // Privacy keeps both sides apart: an open search doesn't meet the private room, and a
        // private one doesn't meet the open room.
        Assert.False(InEnglish.IsMetBy(room with { Properties = closed.GetProperties() }));
        Assert.False(closed.IsMetBy(room));
        Assert.DoesNotContain("secret", closed.GetProperties().Values);
        // A room asked for by name is met although the language differs.
        Assert.True((InEnglish with { SessionName = room.Name, LanguageCode = 3 }).IsMetBy(room));
    }

    /// <summary>What the room answers, and what the player is told.</summary>
    private static readonly Dictionary<string, (Action<Link>? Answer, string Text)> Rooms = new()
    {
        ["is gone"] = (null, "SESSION_GONE"),
        ["is full"] = (Refuse(JoinFailure.RoomFull), "SESSION_FULL"),
        ["has another password"] = (Refuse(JoinFailure.WrongPassword), "SESSION_WRONG_PASSWORD"),
        ["is of another version"] = (Refuse(JoinFailure.OtherVersion), "SESSION_OTHER_VERSION"),
        ["doesn't take the ticket"] = (Refuse(JoinFailure.NotAdmitted), "SESSION_NO_ANSWER"),
        ["closes the door"] = (room => room.Close("no"), "SESSION_NO_ANSWER"),
        ["says nonsense"] = (room => room.Send([99], Delivery.Sure), "SESSION_NO_ANSWER"),
        ["says nothing"] = (_ => { }, "SESSION_NO_ANSWER"),
    };

    [Fact]
    public void EveryWayOfFailingEndsInTheGarage_WithOnePlainSentence_WithinFifteenSeconds()
    {
        // One game goes through all cases, so each must leave it clean: complaints are cleared
        // before, and the popup is withdrawn after.
        using var game = StartedGame.InGarage();
        var sessions = game.Host.Get<NetworkSessionManager>();
        foreach (var (room, (answer, text)) in Rooms)
        {
            // The door hands out the scripted answer of this case in place of a real search.
            sessions.Neighbours = new Door(answer);
            var states = GameStateManager.Instance;
            // The room is asked for by name, which sends the search to Door.Find; Open would
            // throw.
            states.Plan = states.Plan with { Multiplayer = new MultiplayerConfiguration { RoomName = "evening drive" } };
            double start = game.Host.Time.RealNow;
            game.Complaints.Clear();

            GameStateManager.Instance.Enter<MultiplayerGameState>();
            game.Host.Finish(SceneLoaderManager.Settled());

            Assert.True(GameStateManager.Instance.IsGarageState, room);
            Assert.True(game.Host.Time.RealNow - start < 15, room);
            Assert.True(game.Complaints.All(entry => entry.Exception is LoadException { } failure && failure.TextKey == text), room);
            var popups = game.Host.Get<UiRoot>().Popups;
            Assert.NotNull(popups.Current);
            // After the only popup is withdrawn nothing may come up behind it, which proves that
            // there was one sentence and not two.
            popups.Withdraw(popups.Current);
            Assert.Null(popups.Current);
        }
    }

    [Fact]
    public void AServerThatCannotBeReached_IsToldInTheGarageToo()
    {
        // Nobody listens there.
        using var game = new StartedGame(new GarageOpening(), prepare: host => host.Get<CloudChoice>().Server = "http://127.0.0.1:9");

        GameStateManager.Instance.Enter<MultiplayerGameState>();
        game.Host.Finish(SceneLoaderManager.Settled());

        Assert.True(GameStateManager.Instance.IsGarageState);
        Assert.NotNull(game.Host.Get<UiRoot>().Popups.Current);
        Assert.Contains(game.Complaints, entry => entry.Exception is LoadException { TextKey: "SESSION_NO_ANSWER" });
    }

    [Theory]
    [InlineData(CallError.PermissionDenied, "SESSION_WRONG_PASSWORD")]
    [InlineData(CallError.FailedPrecondition, "SESSION_FULL")]
    [InlineData(CallError.ResourceExhausted, "SERVER_BUSY")]
    public void WhatAServerRefuses_IsToldAsItIs(CallError error, string text)
    {
        string address = $"http://127.0.0.1:{ServerProcess.FindPort()}/";
        using var server = new HttpListener { Prefixes = { address } };
        server.Start();
        // Answer runs up to its first await at once, so a request is already awaited before the
        // game starts.
        Task answering = Answer();
        using var game = new StartedGame(new GarageOpening(), prepare: host => host.Get<CloudChoice>().Server = address);

        GameStateManager.Instance.Enter<MultiplayerGameState>();
        game.Host.Finish(SceneLoaderManager.Settled());

        // The loop ends only by an exception, so a completed task would mean that the server had
        // failed and the text had another cause.
        Assert.False(answering.IsCompleted);
        Assert.Contains(game.Complaints, entry => entry.Exception is LoadException failure && failure.TextKey == text);

        async Task Answer()
        {
            try
            {
                while (true)
                {
                    // ConfigureAwait(false) keeps the loop off the test's own context, which is
                    // busy stepping the game while the answers are needed.
                    HttpListenerResponse answer = (await server.GetContextAsync().ConfigureAwait(false)).Response;
                    (answer.StatusCode, answer.ContentType) = (400, "application/json");
                    // The error goes out as its number under "code", next to a fixed text, and
                    // each request gets the same refusal.
                    answer.Close(JsonSerializer.SerializeToUtf8Bytes(new { code = (int)error, error = "no" }), willBlock: false);
                }
            }
            catch (ObjectDisposedException)
            {
                // The test is over.
            }
        }
    }

    [Fact]
    public void AConnectionThatIsLostWhileTheCityLoads_EndsInTheGarageToo()
    {
        using var game = StartedGame.InGarage();
        // The link breaks as soon as the session is joined, while the load still has the city
        // ahead of it.
        game.Host.Get<NetworkSessionManager>().Joined += _ => ((ScriptedDoor)game.Host.Get<RoomDoor>()).Break();

        LevelManager.Instance.SetMap(SceneNames.WASHINGTON_DC);
        GameStateManager.Instance.Enter<MultiplayerGameState>();
        game.Host.Finish(SceneLoaderManager.Settled());

        Assert.True(GameStateManager.Instance.IsGarageState);
        Assert.Contains(game.Complaints, entry => entry.Exception is LoadException { TextKey: "YOU_HAVE_BEEN_DISCONNECTED" });
        // He is told once.
        var popups = game.Host.Get<UiRoot>().Popups;
        Assert.NotNull(popups.Current);
        popups.Withdraw(popups.Current);
        // Five more seconds give a second message the time to show up, if there were one.
        game.Host.StepFor(5);
        Assert.Null(popups.Current);
    }

    /// <summary>The load has gone on into another one, and nobody tells the player that he has lost the others.</summary>
    [Fact]
    public void ARoomThatIsLostAtOnce_IsForgottenInTheNext()
    {
        using var game = StartedGame.InGarage();
        var module = game.Host.Get<SessionModule>();
        var sessions = game.Host.Get<NetworkSessionManager>();
        // With this door a search always comes back with a room, so the player joins and doesn't
        // open one himself.
        sessions.Neighbours = new ServerLike(sessions.Neighbours);
        NetSession? first = null;
        LevelManager.Instance.SetMap(SceneNames.RACE_TRACK_01);
        GameStateManager.Instance.Enter<MultiplayerGameState>();
        Assert.True(
            game.Host.StepUntil(
                () =>
                {
                    // The condition also does work: it catches the first session while it is still
                    // joining and has the link break once it is joined. As first is set only once,
                    // the session that follows keeps its connection.
                    if (first is null && module.Session is { State: SessionState.Joining } session)
                        (first = session).Joined += ((ScriptedDoor)game.Host.Get<RoomDoor>()).Break;
                    return first is not null && !SceneLoaderManager.IsRunning;
                },
                60
            )
        );
        game.Host.StepFor(5);

        // The first session is closed and yet there is a Runner, so he is in a second one, and no
        // popup speaks of the loss.
        Assert.Equal(SessionState.Closed, first!.State);
        Assert.NotNull(sessions.Runner);
        Assert.Null(game.Host.Get<UiRoot>().Popups.Current);
    }

    /// <summary>As for the ninth of those who set off at the same moment.</summary>
    [Fact]
    public void WhoseRoomIsFullBeforeHeIsIn_GetsAnother_IfAnyWillDo()
    {
        using var game = StartedGame.InGarage();
        var sessions = game.Host.Get<NetworkSessionManager>();
        // InEnglish names no room, so any other will do once the first has refused.
        sessions.Neighbours = new FullAtFirst(sessions.Neighbours);

        game.Host.Finish(sessions.JoinSession(InEnglish, CancellationToken.None));

        Assert.NotNull(sessions.Runner);
    }

    /// <summary>
    /// Plays the room's side of a refusal: two bytes, the mark and the reason, and then the end of
    /// the link. The reason has to go first, since a link that is merely closed is told as
    /// SESSION_NO_ANSWER.
    /// </summary>
    private static Action<Link> Refuse(JoinFailure reason) =>
        room =>
        {
            const byte refused = 5;
            room.Send([refused, (byte)reason], Delivery.Sure);
            room.Close($"{reason}");
        };

    /// <summary>
    /// A door with one scripted answer. Without an answer there is no room at all; otherwise the
    /// answer acts on the room's end of a local link before the player gets the other end.
    /// </summary>
    private sealed class Door(Action<Link>? answer) : RoomDoor
    {
        public override Task<RoomWay?> Find(SessionConfiguration wanted, CancellationToken cancel)
        {
            if (answer is null)
                return Task.FromResult<RoomWay?>(null);
            var (player, room) = LocalLink.Pair();
            answer(room);
            return Task.FromResult<RoomWay?>(new RoomWay(player, wanted.SessionName));
        }

        /// <summary>
        /// A search for a named room must not end in opening one, so such a call throws.
        /// </summary>
        public override Task<RoomWay> Open(SessionConfiguration wanted, CancellationToken cancel) => throw new InvalidOperationException();
    }

    /// <summary>It finds a room at once, whether there was one or not.</summary>
    private sealed class ServerLike(RoomDoor next) : RoomDoor
    {
        public override bool HoldsRoom => next.HoldsRoom;

        /// <summary>
        /// Awaiting turns the Task&lt;RoomWay&gt; of Open into the Task&lt;RoomWay?&gt; that a
        /// search returns.
        /// </summary>
        public override async Task<RoomWay?> Find(SessionConfiguration wanted, CancellationToken cancel) => await Open(wanted, cancel);

        public override Task<RoomWay> Open(SessionConfiguration wanted, CancellationToken cancel) => next.Open(wanted, cancel);
    }

    /// <summary>
    /// Refuses the first Open with RoomFull and passes later ones on to the real door, while
    /// searches go through unchanged. The player therefore gets in only if he tries again after the
    /// refusal.
    /// </summary>
    private sealed class FullAtFirst(RoomDoor next) : RoomDoor
    {
        private bool _hasRefused;

        public override Task<RoomWay?> Find(SessionConfiguration wanted, CancellationToken cancel) => next.Find(wanted, cancel);

        public override Task<RoomWay> Open(SessionConfiguration wanted, CancellationToken cancel)
        {
            if (_hasRefused)
                return next.Open(wanted, cancel);
            // Set before the refusal goes out, so the next attempt reaches the real door.
            _hasRefused = true;
            var (player, room) = LocalLink.Pair();
            Refuse(JoinFailure.RoomFull)(room);
            return Task.FromResult(new RoomWay(player, "of others"));
        }
    }
}
