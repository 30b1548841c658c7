/*
 * Tests how often requests from others reach the player's screen, and how long a new one must
 * stand before it can be accepted. The friend and invitation tests run one game in its garage.
 * Enter signs further users in to that game's own backend, Ask sends as one of them, and the game
 * must have finished its own login first. The tests about comings, leavings and drag race
 * challenges use SessionGames with a scripted Ben in the room. Allowances and delays follow game
 * time, so the steps between calls are part of what is tested.
 */
using System.Text.Json.Nodes;
using Movaria.Game.Menus;
using Movaria.Game.Multiplayer.DragRace;
using Movaria.Game.Multiplayer.DragRace.Screens;
using Movaria.Game.Multiplayer.Joining;
using Movaria.Game.OnFoot;
using Movaria.Game.Online;
using Movaria.Game.Online.Accounts;
using Movaria.Game.Online.Friends;
using Movaria.Game.Profile;
using Movaria.Services;
using Movaria.Services.Accounts;
using Movaria.Services.Clients;

namespace Movaria.Game.Tests.Multiplayer;

/// <summary>What others put on the player's screen. Drag races have more about their challenges.</summary>
public sealed class OthersRequestsTests
{
    /// <summary>
    /// Mallory and Ben each ask eight times in a row and are seen three times. Ben's count starts
    /// after Mallory's is used up, which shows that the allowance belongs to the sender and not to
    /// the screen.
    /// </summary>
    [Fact]
    public void WhoAsksAgainAndAgain_IsntSeenForAWhile()
    {
        using var started = StartedGame.InGarage();
        var game = started.Host;
        var (friends, screen) = (game.Get<FriendsModuleRefs>(), game.World.Find<MultiplayerInvitationScreen>()!);
        Assert.True(game.StepUntil(() => friends.IsSignedIn && game.Get<FriendsModule>().IsLoginFinished));
        using var mallory = Enter(game);
        // Denying empties the list again, so that a count above zero in the next round can only
        // come from a new request. The denial isn't awaited; the second that CountSeen steps
        // afterwards gives it time.
        int requests = CountSeen("friends-sendFriendRequest", () => friends.Requests.Count > 0, () => friends.Deny(mallory.UserId).Forget());

        // A friend asks with no more success, but nobody else has to suffer for it.
        using var ben = Enter(game);
        Ask(ben, game, "friends-sendFriendRequest");
        Assert.True(game.StepUntil(() => friends.Requests.Count == 1));
        game.Finish(friends.Accept(ben.UserId));
        int invitations = CountSeen("friends-sendMultiplayerInvite", () => screen.IsOpen, screen.OnBackPressed, ben);
        Assert.Equal((3, 3), (requests, invitations));
        game.StepFor(60);
        // The allowance comes back bit by bit: after 60 seconds one of eight invitations is seen,
        // not three.
        Assert.Equal(1, CountSeen("friends-sendMultiplayerInvite", () => screen.IsOpen, screen.OnBackPressed, ben));

        // Once the player has come to him, he may ask as before.
        game.StepFor(60);
        Ask(ben, game, "friends-sendMultiplayerInvite");
        Assert.True(game.StepUntil(() => screen.IsOpen));
        game.StepFor(1);
        Find(game, "AcceptInvitation")!.Click();
        // MayShow uses up a piece of the allowance whenever it says yes, so three in a row prove
        // that accepting has given all of it back. Waiting 60 seconds brought only one.
        Assert.All(Enumerable.Range(0, 3), _ => Assert.True(game.Get<OthersRequests>().MayShow(ben.UserId)));

        // Asks eight times and returns how many requests were seen. A seen one is refused and
        // takes two seconds, an unseen one takes one, so three seen make 3 * 2 + 5 = 11 seconds of
        // stepping, too short to win back a fourth. Without a sender it is Mallory who asks.
        int CountSeen(string request, Func<bool> isSeen, Action refuse, LocalCloud? by = null)
        {
            int seen = 0;
            for (int time = 0; time < 8; time++)
            {
                Ask(by ?? mallory, game, request);
                game.StepFor(1);
                if (!isSeen())
                    continue;
                seen++;
                refuse();
                game.StepFor(1);
            }

            return seen;
        }
    }

    /// <param name="claims">Whether his game says that he was here before.</param>
    [Theory]
    [InlineData(false, 3, 3)]
    [InlineData(true, 3, 4)]
    public void WhoGoesInAndOutOfTheRoomWithoutEnd_IsAnnouncedNowAndThen(bool claims, int comings, int leavings)
    {
        // Ben comes and goes ten times. Three comings are announced either way, but a Ben who says
        // he was here before has four leavings announced instead of three.
        using var games = new SessionGames(new());
        var game = games.StartInside("Anna");
        var seen = (0, 0);
        for (int time = 0; time < 10; time++)
        {
            var ben = games.BringBen(game, wasHere: claims);
            if (games.Run(1, () => SessionGames.Sees(game, "Ben is here")))
                seen.Item1++;
            SessionGames.In(game, ben.Object.Destroy);
            if (games.Run(1, () => SessionGames.Sees(game, "Ben has left")))
                seen.Item2++;
            // Both notices must be gone before the next round. One left standing would be counted
            // there again.
            Assert.True(games.Run(6, () => !SessionGames.Sees(game, "Ben is here") && !SessionGames.Sees(game, "Ben has left")));
        }

        Assert.Equal((comings, leavings), seen);
    }

    /// <summary>Friends turn each other down now and then, all evening.</summary>
    [Fact]
    public void WhoWasTurnedDownSomeMinutesAgo_IsHeardAsBefore()
    {
        using var game = new GameHost();
        var requests = new OthersRequests(game.Time);
        for (int time = 0; time < 3; time++)
        {
            int seen = 0;
            // Asking is also what counts, so the loop ends by itself: yes three times, then no.
            // The final no doesn't hold up recovery, since 180 seconds later there are three
            // again.
            while (requests.MayShow("Ben"))
                seen++;
            Assert.Equal(3, seen);
            game.StepFor(180);
        }
    }

    /// <summary>The newest request stands where that of somebody else was a moment ago.</summary>
    [Fact]
    public void AWishToBeFriendsThatHasJustCome_CantBeGrantedYet()
    {
        using var started = StartedGame.InGarage();
        var game = started.Host;
        var friends = game.Get<FriendsModuleRefs>();
        Assert.True(game.StepUntil(() => friends.IsSignedIn && game.Get<FriendsModule>().IsLoginFinished));
        // The panel is open before the request is sent, so the test sees the button at the moment
        // the row appears under the player's pointer.
        UIManager.Instance.OpenScreen<FriendsPanel>();
        game.StepFor(2);
        using var mallory = Enter(game);
        Ask(mallory, game, "friends-sendFriendRequest");
        Assert.True(game.StepUntil(() => Accept() is not null));
        // Has to follow the wait directly, with no step between, as the button is enabled within a
        // second.
        Assert.False(Accept()!.Enabled);
        game.StepFor(1);
        Assert.True(Accept()!.Enabled);

        Button? Accept() => Find(game, $"Accept {mallory.UserId}");
    }

    /// <summary>
    /// Offers a stake of 1000, then one of 10,000 a second later, and accepts each in the same
    /// moment. The panel keeps the invitation both times, so a changed stake starts the wait anew
    /// although the first could have been accepted by then.
    /// </summary>
    [Fact]
    public void AChallengeThatHasJustComeOrChanged_CantBeAcceptedYet()
    {
        using var games = new SessionGames(new());
        var game = games.StartInside("Anna");
        var ben = games.BringBen(game).Avatar!;
        SessionGames.In(game, () => ben.Session.Spawn(new DragRaceMessenger()));
        // Gives the messenger that Ben spawned time to reach Anna's game, where it is looked up by
        // its owner.
        games.Run(1);
        var challenger = game.Get<NetworkSessionManager>().Runner!.FindOf<DragRaceMessenger>(ben.Owner)!;
        var panel = game.World.Find<RaceInvitePanel>()!;
        foreach (int stake in (int[])[1000, 10_000])
        {
            games.Run(1);
            SessionGames.In(game, () =>
            {
                panel.InvitationReceived(new DragRaceInvitationPayload(challenger, "Ben", stake, 20));
                panel.Accept();
            });
            Assert.Equal(stake, panel.Invitation?.Stake);
        }

        games.Run(1);
        SessionGames.In(game, panel.Accept);
        Assert.False(panel.IsOpen);
    }

    /// <summary>The key that accepts it also opens the car's door.</summary>
    [Fact]
    public void WhoAcceptsAChallengeTooLate_StaysInHisCar()
    {
        using var games = new SessionGames(new());
        var game = games.StartInside("Anna");
        var ben = games.BringBen(game).Avatar!;
        SessionGames.In(game, () => ben.Session.Spawn(new DragRaceMessenger()));
        games.Run(1);
        var challenger = game.Get<NetworkSessionManager>().Runner!.FindOf<DragRaceMessenger>(ben.Owner)!;
        var panel = game.World.Find<RaceInvitePanel>()!;
        SessionGames.In(game, () => panel.InvitationReceived(new DragRaceInvitationPayload(challenger, "Ben", 1000, 2)));
        // Run returns in the frame in which the panel has closed by itself, so the key is pressed
        // right after that.
        Assert.True(games.Run(3, () => !panel.IsOpen));
        Assert.False(GetsOut());
        games.Run(1);
        Assert.True(GetsOut());

        // Holds the key for about three frames and lets it go for as many, so that the game sees
        // both. It really presses: a call that succeeds leaves the player standing outside.
        bool GetsOut()
        {
            var input = game.Get<InputModule>();
            input.Later(() => input.KeyDown(Key.Y));
            games.Run(0.1);
            input.Later(() => input.KeyUp(Key.Y));
            games.Run(0.1);
            return game.World.Find<FreeRideEnterExit>()!.IsOutside;
        }
    }

    private static Button? Find(GameHost game, string name) =>
        game.Get<UiRoot>().Layers.Select(layer => layer.Content.Find<Button>(name)).FirstOrDefault(found => found is not null);

    /// <summary>
    /// Signs a new installation in to the game's own backend, which gives each caller a user id
    /// apart from the player's. The caller disposes of the result.
    /// </summary>
    private static LocalCloud Enter(GameHost game)
    {
        var cloud = new LocalCloud(new Lazy<Backend>(() => game.Get<CloudChoice>().Own!), game.Dispatcher.InBackground<object?>);
        game.Finish(cloud.SignIn(new Installation()));
        return cloud;
    }

    /// <summary>
    /// Returns once the backend has answered. The game hears of it only later, so callers step it
    /// before they look. The property names of the anonymous object are the field names of the
    /// request.
    /// </summary>
    private static void Ask(LocalCloud by, GameHost game, string request) =>
        game.Finish(
            by.Ask<JsonObject>(
                request,
                new
                {
                    senderUserId = by.UserId,
                    targetUserId = game.Get<FriendsModuleRefs>().LocalUserId,
                    roomname = "harbour",
                }
            )
        );
}
