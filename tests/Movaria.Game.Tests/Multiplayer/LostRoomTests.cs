using System.Globalization;
using Movaria.Game.Multiplayer.Chat;
using Movaria.Game.Multiplayer.Joining;
using Movaria.Game.Multiplayer.Players;
using Movaria.Game.States;
using Movaria.Session;
using Movaria.Session.Scenes;

namespace Movaria.Game.Tests.Multiplayer;

public sealed class LostRoomTests
{
    [Fact]
    public void WhoLosesTheOthersIsTold_AndTheRestGoOnTogether()
    {
        using var games = new SessionGames(new());
        var (anna, ben, carla) = (games.Start("Anna"), games.Start("Ben"), games.Start("Carla"));
        foreach (var game in games.Games)
        {
            games.Enter(game);
            Assert.True(games.Run(60, () => SessionGames.IsInside(game)));
        }

        SessionGames.In(anna, () => anna.Get<TextChatManager>().SetMessage("hello"));
        Assert.True(games.Run(5, () => HasLines(ben) && HasLines(carla)));

        // The machine of the host loses its network. The others lose only him.
        games.Cut(anna, 1000);
        Assert.True(games.Run(5, () => Ping(ben) > 1000));
        bool benIsTold = false,
            carlaIsTold = false;
        Assert.True(
            games.Run(25, () => (benIsTold |= SessionGames.Sees(ben, "Anna has left")) & (carlaIsTold |= SessionGames.Sees(carla, "Anna has left")))
        );
        Assert.True(games.Run(5, () => PlayersIn(ben) == 2 && PlayersIn(carla) == 2));
        Assert.True(HasLines(ben) && HasLines(carla));
        Assert.True(games.Run(5, () => Ping(ben) < 1000));

        // Now one of two loses it, who isn't the host.
        var (host, guest) = ben.Get<RoomDoor>().HoldsRoom ? (ben, carla) : (carla, ben);
        string left = $"{guest.Get<NetworkSessionManager>().Nickname} has left";
        games.Cut(guest, 1000);
        bool hostIsTold = false;
        Assert.True(games.Run(25, () => (hostIsTold |= SessionGames.Sees(host, left)) & guest.Get<UiRoot>().Popups.Current is not null));
        Assert.Null(host.Get<UiRoot>().Popups.Current);
        Assert.False(DoorOf(guest).HoldsRoom);

        // Whoever leaves by himself is told nothing.
        SessionGames.In(host, GameStateManager.Instance.LoadMainMenu);
        games.Run(20);
        Assert.True(SessionGames.IsInGarage(host));
        Assert.Null(host.Get<UiRoot>().Popups.Current);
        Assert.Empty(host.Get<TextChatManager>().Entries);
    }

    /// <summary>Whoever was told that a friend has left is told as well that he is back.</summary>
    [Fact]
    public void WhoLosesTheLineForAWhile_IsSeenToLeaveAndToComeBack()
    {
        using var games = new SessionGames(new());
        var (anna, ben) = (games.StartInside("Anna"), games.StartInside("Ben"));
        games.Run(10);
        games.Cut(ben, 14);
        Assert.True(games.Run(14, () => SessionGames.Sees(anna, "Ben has left")));
        AssertIsBack();
        games.Suspend(ben, 20);
        AssertIsBack();

        void AssertIsBack()
        {
            Assert.True(games.Run(10, () => SessionGames.Sees(anna, "Ben is here")));
            games.Run(10);
            Assert.Equal((2, 2), (PlayersIn(anna), PlayersIn(ben)));
            Assert.Null(ben.Get<UiRoot>().Popups.Current);
        }
    }

    [Fact]
    public void WhoHoldsTheRoomAndLosesTheLineForAWhile_FollowsTheOthersIntoTheirNewRoom()
    {
        using var games = new SessionGames(new());
        var (anna, ben, carla) = (games.StartInside("Anna"), games.StartInside("Ben"), games.StartInside("Carla"));
        games.Run(10);
        games.Cut(anna, 14);
        Assert.True(games.Run(14, () => SessionGames.Sees(ben, "Anna has left") && SessionGames.Sees(carla, "Anna has left")));
        Assert.True(games.Run(10, () => SessionGames.Sees(ben, "Anna is here") && SessionGames.Sees(anna, "Ben is here")));
        games.Run(10);
        Assert.Equal((3, 3, 3), (PlayersIn(anna), PlayersIn(ben), PlayersIn(carla)));
        Assert.Null(anna.Get<UiRoot>().Popups.Current);
    }

    [Fact]
    public void WhoIsOnHisWayIntoTheNewRoom_WhenItsHostLeavesToo_StillGoesOn()
    {
        using var games = new SessionGames(new());
        GameHost[] all = [games.Start("Anna"), games.Start("Ben"), games.Start("Carla")];
        foreach (var game in all)
        {
            games.Enter(game);
            Assert.True(games.Run(60, () => SessionGames.IsInside(game)));
        }

        SessionGames.In(all[0], GameStateManager.Instance.LoadMainMenu);
        Assert.True(games.Run(10, () => IsComing(all[1]) || IsComing(all[2])));
        var (next, last) = IsComing(all[2]) ? (all[1], all[2]) : (all[2], all[1]);
        SessionGames.In(next, GameStateManager.Instance.LoadMainMenu);
        Assert.True(games.Run(10, () => last.Get<NetworkSessionManager>().Runner is not null));
        Assert.Null(last.Get<UiRoot>().Popups.Current);

        static bool IsComing(GameHost game) => !DoorOf(game).HoldsRoom && game.Get<SessionModule>().Session?.State == SessionState.Joining;
    }

    private static ScriptedDoor DoorOf(GameHost game) => (ScriptedDoor)game.Get<RoomDoor>();

    private static bool HasLines(GameHost game) => game.Get<TextChatManager>().Entries is [{ Name: "Anna", Message: "hello " }];

    private static int PlayersIn(GameHost game) => game.Get<NetworkPlayerSpawner>().Players.Count;

    private static int Ping(GameHost game) =>
        int.Parse(SessionGames.LabelsOf(game).First(label => label.Name == "Ping").Text.Split(' ')[0], CultureInfo.InvariantCulture);
}
