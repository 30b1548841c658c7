using System.Diagnostics;
using Movaria.City.Plan;
using Movaria.Game.Driving.Keys;
using Movaria.Game.Loading;
using Movaria.Game.Multiplayer.Joining;
using Movaria.Game.Multiplayer.Players;
using Movaria.Game.Multiplayer.Vehicles;
using Movaria.Game.States;
using Movaria.Plays.Driving;
using Player = Movaria.Engine.Playing.Player;

namespace Movaria.Plays.Multiplayer;

/// <summary>
/// Three games by real sockets and in real time. The one that holds the room leaves after a while. The other two go on
/// together: they see each other drive, find each other, and race for money while one of their games is held up.
/// </summary>
internal sealed class FriendsStayTogether : GameOfAFriend
{
    /// <summary>Seconds. What is measured in this room would be as far ahead of the next one's clock.</summary>
    private const float DrivenTogether = 60;

    public override async Task Run(Player player)
    {
        await SetOff(player, "pip");
        Process[] friends = [Meeting.StartGuest("friend-who-drives"), Meeting.StartGuest("friend-who-follows")];
        await player.Until("his two friends come", () => player.Game.World.FindAll<RemoteCar>().Count(car => car.Car.IsAlive) == 2, LongestLoad);
        await player.Wait(DrivenTogether);
        GameStateManager.Instance.LoadMainMenu();
        await SceneLoaderManager.Settled();
        await player.Until("his friends have had their race", () => friends.All(friend => friend.HasExited), LongestLoad);
        foreach (var friend in friends)
            await Meeting.JudgeGuest(player, friend);
    }
}

/// <summary>One of the three.</summary>
internal abstract class GameOfAFriend : Play
{
    /// <summary>Seconds. Two games load their cities at once.</summary>
    protected const float LongestLoad = 240;

    public override bool RunsInCi => false;

    public override bool KeepsRealTime => true;

    public override float TimeLimit => 1200;

    /// <summary>Into the city where the others are.</summary>
    protected static async Task<NetworkSessionManager> SetOff(Player player, params string[] cars)
    {
        await RivalsForReal.Own(player, cars);
        var sessions = Meeting.Prepare(player);
        Meeting.SetOff(player);
        await player.Until("he is in the city", () => Meeting.IsInCity(sessions), LongestLoad);
        return sessions;
    }
}

/// <summary>Drives about, also when the host has left, and has the quicker car.</summary>
internal sealed class FriendWhoDrives : GameOfAFriend
{
    public override async Task Run(Player player)
    {
        var sessions = await SetOff(player, "sarissa");
        await player.Until("he sees another car", () => Meeting.OtherCar(player) is not null, LongestLoad);
        var first = sessions.Runner!;
        while (!Meeting.HasGoneOn(sessions, first))
        {
            if (Meeting.OtherCar(player) is not null)
                await GuestOfAnotherGame.Drive(player, first);
            await player.Wait(0.2f);
        }

        await player.Until("his friend is still there", () => Meeting.OtherCar(player) is not null, 10);
        await GuestOfAnotherGame.Drive(player, sessions.Runner!);
        await player.Until("he is challenged", () => player.Sees("RaceInvitation"), 120);
        await player.Wait(0.7f);
        int money = player.Money;
        await player.Press(DrivingAction.AcceptInvitation);
        var race = await player.RunDragRace();
        player.Check($"he has won {player.Money - money}", race.Won && player.Money >= money + RivalsForReal.Stake);
        await player.Until("his friend leaves", () => sessions.Runner is not { Players.Count: 2 }, 60);
    }
}

/// <summary>Looks for the other one, and challenges him.</summary>
internal sealed class FriendWhoFollows : GameOfAFriend
{
    /// <summary>Metres before the line at which his game is held up.</summary>
    private const float BeforeTheLine = 30;

    public override async Task Run(Player player)
    {
        var sessions = await SetOff(player, "pip");
        var first = sessions.Runner!;
        await player.Until("the host leaves, and he goes on in a new room", () => Meeting.HasGoneOn(sessions, first), 600);
        var room = sessions.Runner!;
        List<(Vector3 Shown, Vector3 True)> places = [];
        room.On<Where>(
            (_, fix) =>
            {
                if (Meeting.OtherCar(player) is { } car)
                    places.Add((car.Transform.Position, fix.Place));
            }
        );
        await player.Until("his friend says where he drives", () => places.Count >= Meeting.Fixes, 60);
        float error = places.Max(place => Vector3.Distance(place.Shown, place.True)),
            way = Vector3.Distance(places[0].Shown, places[^1].Shown);
        player.Check($"he is seen there ({error:0.0} m off), and to drive ({way:0} m)", error < 10 && way > 5);

        var friend = player.Game.Get<NetworkPlayerSpawner>().Players.First(one => !one.IsMine);
        player.Check("there is a way to him", player.Game.Get<PlayerVisit>().TeleportTo(friend));
        await player.Wait(1);
        float apart = Vector3.Distance(player.Car.Transform.Position, places[^1].True);
        player.Check($"which leads to where he is ({apart:0} m)", apart < 80);

        await player.StandBeside(Meeting.OtherCar(player)!);
        int money = player.Money;
        await player.Challenge(stake: 1);
        var stumbling = Stumble(player);
        var race = await player.RunDragRace();
        await stumbling;
        player.Note($"{race.PlayerResults.Time:0.000} s against {race.OpponentResults.Time:0.000} s");
        player.Check(
            $"his game was held up, and he has lost {money - player.Money}",
            !race.Won && race.OpponentResults.Time > 0 && player.Money < money
        );
        await player.Wait(3);
    }

    /// <summary>Holds up the whole game while the other one crosses the line.</summary>
    private static async Task Stumble(Player player)
    {
        await Wait.Until(() => player.Racer is { RaceSetup: not null, SinceGreen: > 5 } && IsNearTheLine(), atMost: 120);
        SpinWait.SpinUntil(() => false, 1500);

        bool IsNearTheLine() =>
            Meeting.OtherCar(player) is { } car
            && player.Racer.RaceSetup is { } strip
            && Vector3.Distance(car.Transform.Position, strip.PositionA.Position) > DragStrip.Length - BeforeTheLine;
    }
}
