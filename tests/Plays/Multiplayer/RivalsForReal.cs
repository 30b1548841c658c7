using System.Diagnostics;
using Movaria.Game.Cars.Ownership;
using Movaria.Game.Core;
using Movaria.Game.Driving.Keys;
using Movaria.Game.Economy;
using Movaria.Game.Loading;
using Movaria.Game.Progress;
using Movaria.Game.Saving;
using Movaria.Game.Startup;
using Movaria.Game.States;
using Movaria.Plays.Driving;
using Movaria.Session.Objects;
using Movaria.Session.Wire;
using Player = Movaria.Engine.Playing.Player;

namespace Movaria.Plays.Multiplayer;

/// <summary>A drag race for money and a car sale between two processes, by real sockets and in real time.</summary>
internal sealed class RivalsForReal : Play
{
    public const int Stake = 5_000;

    private const int Price = 90_000;

    public override bool RunsInCi => false;

    public override bool KeepsRealTime => true;

    public override async Task Run(Player player)
    {
        await Own(player, "sarissa", "veyle");
        var sessions = Meeting.Prepare(player);
        Process? guest = null;
        sessions.Joined += _ => guest ??= Meeting.StartGuest("rival-of-another-game");
        Meeting.SetOff(player);
        await player.Until("the player is in the city", () => Meeting.IsInCity(sessions), 120);
        await player.Until("his rival's car comes", () => Meeting.OtherCar(player) is not null, 120);

        RaceSeen? seen = null;
        sessions.Runner!.On<RaceSeen>((_, race) => seen = race);
        await player.StandBeside(Meeting.OtherCar(player)!);
        int money = player.Money;
        await player.Challenge(stake: 1);
        var own = await player.RunDragRace();
        await player.Until("the rival tells how it went for him", () => seen is not null, 60);
        player.Note($"{own.PlayerResults.Time:0.000} s against {own.OpponentResults.Time:0.000} s");
        player.Check("both have seen the same race", seen == new RaceSeen(!own.Won, own.OpponentResults.Time, own.PlayerResults.Time));
        player.Check("the quicker car has won", own.Won && player.Money >= money + Stake);
        await player.Click("DragDecline");

        await player.Until("he is back", () => !player.Racer.Busy);
        await player.GoToSaleZone(5, facesStreet: true);
        await player.OfferCar(Price);
        money = player.Money;
        await player.Until("the car is sold", () => player.Money >= money + Price, 60);
        player.Check("and gone", !InventoryManager.Instance.HasCar("sarissa"));
        await player.Wait(2);
        GameStateManager.Instance.LoadMainMenu();
        await SceneLoaderManager.Settled();
        await Meeting.JudgeGuest(player, guest!);
    }

    /// <summary>The first is the one that he drives.</summary>
    internal static async Task Own(Player player, params string[] cars)
    {
        await player.Open<GarageOpening>();
        InventoryManager.Instance.AddCarsToInventory(cars);
        PersistentDataManager.Instance.GetDataHandler<ProgressDataHandler>().SelectCar(cars[0]);
        GameEconomyManager.Instance.SetMoney(2 * Price);
    }

    /// <summary>A race as one of the two has seen it.</summary>
    internal readonly record struct RaceSeen(bool Won, float Own, float Opponents) : ICall<RaceSeen>
    {
        public static ushort Number => 901;

        public static RaceSeen Read(ref WireReader reader) => new(reader.Bool(), reader.Float(), reader.Float());

        public void Write(WireWriter writer)
        {
            writer.Bool(Won);
            writer.Float(Own);
            writer.Float(Opponents);
        }
    }
}

/// <summary>The other half of <see cref="RivalsForReal"/>, which starts it.</summary>
internal sealed class RivalOfAnotherGame : Play
{
    public override bool RunsInCi => false;

    public override bool KeepsRealTime => true;

    public override async Task Run(Player player)
    {
        await RivalsForReal.Own(player, "pip");
        var sessions = Meeting.Prepare(player);
        Meeting.SetOff(player);
        await player.Until("the guest is in the city", () => Meeting.IsInCity(sessions), 120);
        await player.Until("he is challenged", () => player.Sees("RaceInvitation"), 60);
        await player.Wait(0.7f);
        await player.Press(DrivingAction.AcceptInvitation);
        DragRaceResults race = await player.RunDragRace();
        sessions.Runner!.Send(To.Others, new RivalsForReal.RaceSeen(race.Won, race.PlayerResults.Time, race.OpponentResults.Time));

        await player.Until("he is back on the street", () => !player.Racer.Busy, 30);
        await player.Click(player.Sees("DragExit") ? "DragExit" : "DragDecline");
        await player.GoToSaleZone(1, facesStreet: false);
        await player.BuyCar();
        player.Check("the car is his", player.Car.Design.Id == "sarissa");
        await player.Until("the other leaves", () => sessions.Runner is not { Players.Count: 2 }, 60);
    }
}
