using Movaria.Game;
using Movaria.Game.Cars.Performance;
using Movaria.Game.Core;
using Movaria.Game.Driving.Keys;
using Movaria.Game.Economy;
using Movaria.Game.Loading;
using Movaria.Game.Multiplayer.DragRace;
using Movaria.Game.Multiplayer.DragRace.Lobby;
using Movaria.Game.Multiplayer.DragRace.Screens;
using Movaria.Game.Multiplayer.Joining;
using Movaria.Game.Startup;
using Movaria.Game.States;
using Movaria.Plays.Driving;

namespace Movaria.Plays.Multiplayer;

/// <summary>Ben challenges Anna in the city to a race on the airfield, in a room of their own, and leaves during the rematch.</summary>
internal sealed class DragRaceLobby : Play
{
    private const int Money = 20_000,
        Stake = 1000;

    public override async Task Run(Player player)
    {
        await player.Open<GarageOpening>();
        await player.MeetInCity("Anna", "sarissa");
        GameEconomyManager.Instance.SetMoney(Money);
        var anna = player.Racer.Session.LocalPlayer;
        var invitations = player.Game.Get<DragRaces>().LobbyPlayer!.Missions.Invitations;
        invitations.InvitationReceived += invitation => invitations.ResolveInvitation(invitation.Id, accepted: true);
        var opponent = await player.BringFriend();
        var other = opponent.Does(async ben =>
        {
            await ben.MeetInCity("Ben", "sarissa");
            GameEconomyManager.Instance.SetMoney(Money);
            // No button does that yet.
            await ben.Game.Get<DragRaces>().LobbyPlayer!.ChallengeToDragRace(anna, Stake);
            await ben.Until("Ben is on the airfield", IsThere, atMost: 60);
            await Race(ben, reaction: 0.5f);
        });
        await player.Until("Anna is on the airfield", IsThere, atMost: 90);
        await player.Picture("waiting");

        var race = await Race(player, reaction: 0);
        await player.Picture("result");
        player.Note($"{race.PlayerResults.Time} s against {race.OpponentResults.Time} s");
        player.Check($"the quicker one has won ({player.Money})", race.Won && player.Money is >= Money + Stake and < Money + Stake + 2000);
        await other;
        await opponent.Does(async ben =>
        {
            ben.Check($"the slower one has lost ({ben.Money})", ben.Money is >= Money - Stake and < Money - Stake + 2000);
            await ben.Click("DragAgain");
        });
        await player.Until("he wants a rematch", () => player.Sees("WantsRematch"));
        int money = player.Money;
        await player.Click("DragAgain");
        var rematch = player.Game.World.Find<LobbyRace>()!;
        await player.Until("the rematch is about to start", () => rematch.SinceGreen is > -5 and < 0);
        await opponent.Does(async ben => GameStateManager.Instance.LoadMainMenu());
        await player.Until("the opponent has left", () => player.Sees("OpponentLeft"));
        await player.Wait(0.7f);
        await player.Picture("alone");
        player.Check(
            $"who is left has won, and races no more ({player.Money})",
            !rematch.IsRacing && player.Money - money is >= Stake and < Stake + 2000
        );

        // No race opens these two by itself.
        var panels = player.Game.World.Create("Panels");
        var over = panels.Add(new UIDragRaceOver());
        over.Show(race.Won, race.PlayerResults.Time, race.OpponentResults.Time);
        await player.Until("the short result is there", () => player.Sees("CloseDragRaceOver"));
        await player.Wait(0.7f);
        await player.Picture("short-result");
        await player.Click("CloseDragRaceOver");
        panels.Add(new RaceStatsPanel { Name = "Ben", Car = new CarFigures(493, 570, 1450) }).Open();
        await player.Until("the figures of a car are there", () => player.Sees("CloseStats"));
        await player.Wait(0.7f);
        await player.Picture("figures");
        await player.Click("CloseStats");
        await RunOutOfMoney(player, opponent);
        await LeaveWhileTheOtherIsHeldUp(player, opponent);
        await LoseTheRoom(player, opponent);
    }

    /// <summary>The loser's game stands still from before the winner is through until he has gone. All the same only one of them has won.</summary>
    private static async Task LeaveWhileTheOtherIsHeldUp(Player player, Player opponent)
    {
        await new LobbyRaceOpening { Car = "sarissa", Stake = Stake }.Open(player.Game);
        int money = player.Money;
        await opponent.Does(ben => new LobbyRaceOpening { Car = "sarissa", Stake = Stake }.Open(ben.Game));
        var race = player.Game.World.Find<LobbyRace>()!;
        await player.Until("the lights are green again", () => race.IsRacing, atMost: 60);
        player.Hold(DrivingAction.Throttle);
        await player.Until("the line is near", () => race.SinceGreen > 9);
        opponent.IsHeldUp = true;
        await player.Until("the result is there", () => player.Sees("DragDecline"), atMost: 20);
        player.Release(DrivingAction.Throttle);
        player.Check($"he has won ({player.Money - money})", player.Money - money is >= Stake and < Stake + 2000);
        await player.Click("DragDecline");
        await SceneLoaderManager.Settled();
        opponent.IsHeldUp = false;
        await opponent.Does(async ben =>
        {
            await ben.Until("he hears that the winner has left", () => ben.Sees("OpponentLeft"));
            ben.Check($"and has lost ({ben.Money})", ben.Money is >= Money - Stake and < Money);
        });
    }

    private static bool IsThere() => !SceneLoaderManager.IsLoading && GameStateManager.Mode is DragRaceGameState;

    /// <summary>It ends at the start line, for both: nobody has won, and nobody stays held there.</summary>
    private static async Task LoseTheRoom(Player player, Player opponent)
    {
        await new LobbyRaceOpening { Car = "sarissa", Stake = Stake }.Open(player.Game);
        int money = player.Money;
        await opponent.Does(ben => new LobbyRaceOpening { Car = "sarissa", Stake = Stake }.Open(ben.Game));
        var race = player.Game.World.Find<LobbyRace>()!;
        await player.Until("a new race is about to start", () => race.SinceGreen is > -4 and < 0);
        player.Check("it costs its stake", player.Money == money - Stake);
        ((ScriptedDoor)player.Game.Get<RoomDoor>()).Break();
        await opponent.Does(async ben =>
        {
            await ben.Until("he has his car back", () => !ben.Car.OnGrid.Any, atMost: 3);
            ben.Hold(DrivingAction.Throttle);
            await ben.Until("he drives off", () => ben.Car.Speed > 5, atMost: 5);
            ben.Release(DrivingAction.Throttle);
        });
        player.Check($"the stake is given back ({player.Money})", player.Money == money);
    }

    /// <summary>The winner would get money that nobody has paid, so the race is off, and nobody loses anything.</summary>
    private static async Task RunOutOfMoney(Player player, Player opponent)
    {
        await new LobbyRaceOpening { Car = "sarissa", Stake = Stake }.Open(player.Game);
        int money = player.Money;
        await opponent.Does(async ben =>
        {
            GameEconomyManager.Instance.SetMoney(Stake - 1);
            await new LobbyRaceOpening { Car = "sarissa", Stake = Stake }.Open(ben.Game);
            await ben.Until("who has too little is told so", () => ben.Sees("PopupYes"));
            await ben.Click("PopupYes");
            ben.Check($"and keeps it ({ben.Money})", ben.Money == Stake - 1);
            GameEconomyManager.Instance.SetMoney(Money);
        });
        await player.Until("the other one has his car back", () => !player.Car.OnGrid.Any);
        player.Hold(DrivingAction.Throttle);
        await player.Until("he drives off", () => player.Car.Speed > 5);
        await player.Picture("race-is-off");
        player.Release(DrivingAction.Throttle);
        player.Check($"and has all his money ({player.Money})", player.Money == money);
    }

    private static async Task<DragRaceResults> Race(Player player, float reaction)
    {
        DragRaceResults? result = null;
        using var hearing = player.Game.Get<Messenger>().Subscribe(Topics.DragRace.DRAG_RACE_DONE, done => result = done);
        var race = player.Game.World.Find<LobbyRace>() ?? throw new PlayException("There is no race here");
        await player.Until("the lights are green", () => race.IsRacing && race.SinceGreen > reaction, atMost: 60);
        player.Hold(DrivingAction.Throttle);
        await player.Wait(3);
        player.Check("the high beams are on", player.Car.Lights.IsHighBeamOn);
        await player.Picture("racing");
        await player.Until("the race is over", () => result is not null, atMost: 60);
        player.Release(DrivingAction.Throttle);
        await player.Until("the result is there", () => player.Sees("DragDecline"));
        await player.Wait(0.7f);
        return result!.Value;
    }
}
