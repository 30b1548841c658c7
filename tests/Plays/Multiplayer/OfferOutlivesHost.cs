using System.Diagnostics;
using Movaria.Game.Cars.Ownership;
using Movaria.Game.Loading;
using Movaria.Game.Multiplayer.CarSales;
using Movaria.Game.Multiplayer.Players;
using Movaria.Game.Multiplayer.Vehicles;
using Movaria.Game.States;
using Movaria.Plays.Driving;
using Player = Movaria.Engine.Playing.Player;

namespace Movaria.Plays.Multiplayer;

/// <summary>Three games by real sockets. The one that holds the room leaves while a car is on offer, and it is sold all the same.</summary>
internal sealed class OfferOutlivesHost : GameOfAFriend
{
    public const int Price = 90_000;

    public override async Task Run(Player player)
    {
        await SetOff(player, "pip");
        Process[] friends = [Meeting.StartGuest("friend-who-sells"), Meeting.StartGuest("friend-who-buys")];
        var players = player.Game.Get<NetworkPlayerSpawner>();
        await player.Until(
            "a friend offers his car",
            () => players.Players.Any(friend => players.Share<SaleListing>(friend) is { ActiveCarForSale.Value: true }),
            2 * LongestLoad
        );
        GameStateManager.Instance.LoadMainMenu();
        await SceneLoaderManager.Settled();
        await player.Until("it has been sold", () => friends.All(friend => friend.HasExited), LongestLoad);
        foreach (var friend in friends)
            await Meeting.JudgeGuest(player, friend);
    }
}

/// <summary>Waits beside his car while the host leaves.</summary>
internal sealed class FriendWhoSells : GameOfAFriend
{
    public override async Task Run(Player player)
    {
        var sessions = await SetOff(player, "sarissa", "veyle");
        var first = sessions.Runner!;
        await player.Until("all are there", () => player.Game.World.FindAll<RemoteCar>().Count(car => car.Car.IsAlive) == 2, LongestLoad);
        await player.GoToSaleZone(5, facesStreet: true);
        await player.OfferCar(OfferOutlivesHost.Price);
        int money = player.Money;
        await player.Until("the host leaves", () => Meeting.HasGoneOn(sessions, first), LongestLoad);
        await player.Until("the car is sold", () => player.Money != money, 120);
        player.Check("for its price", player.Money == money + OfferOutlivesHost.Price && !InventoryManager.Instance.HasCar("sarissa"));
        await player.Wait(3);
    }
}

internal sealed class FriendWhoBuys : GameOfAFriend
{
    public override async Task Run(Player player)
    {
        var sessions = await SetOff(player, "pip");
        var first = sessions.Runner!;
        await player.Until("the host leaves", () => Meeting.HasGoneOn(sessions, first), 3 * LongestLoad);
        int money = player.Money;
        await player.GoToSaleZone(1, facesStreet: false);
        await player.BuyCar();
        player.Check("the car is his, for its price", player.Car.Design.Id == "sarissa" && player.Money == money - OfferOutlivesHost.Price);
    }
}
