using System.Globalization;
using Movaria.Game.Cars;
using Movaria.Game.Cars.Ownership;
using Movaria.Game.Economy;
using Movaria.Game.Multiplayer.CarSales;
using Movaria.Game.Multiplayer.CarSales.Buying;
using Movaria.Game.Multiplayer.CarSales.Payload;
using Movaria.Game.Multiplayer.CarSales.Selling;
using Movaria.Game.Multiplayer.Joining;
using Movaria.Game.Multiplayer.Players;
using Movaria.Game.Saving;
using Movaria.Game.States;

namespace Movaria.Game.Tests.Multiplayer.CarSales;

/// <summary>
/// Two players list, buy, drive off, earn, spend and leave at any time, while their connection breaks now and then. In the end
/// each car is in one garage, and money has neither appeared nor got lost.
/// </summary>
public sealed class RandomSalesTests
{
    /// <summary>More by hand: RANDOM_SALES="first seed, seeds, minutes of each".</summary>
    private static readonly int[] Extent =
    [
        .. (Environment.GetEnvironmentVariable("RANDOM_SALES") ?? "3,1,4").Split(',').Select(part => int.Parse(part, CultureInfo.InvariantCulture)),
    ];

    public static TheoryData<int> Seeds => [.. Enumerable.Range(Extent[0], Extent[1])];

    [Theory]
    [MemberData(nameof(Seeds))]
    public void WhateverTheyPress_CarsAndMoneyAddUp(int seed)
    {
        var random = new Random(seed);
        using var games = new SaleGames(delay: random.NextDouble() * 0.2);
        SaleGames.OpenSaleZone(games.Buyer);
        Trader[] traders = [new(games.Seller, games, random), new(games.Buyer, games, random)];
        int money = traders.Sum(trader => trader.Money),
            cars = traders.Sum(trader => trader.Cars);
        for (double time = 0; time < 60 * Extent[2]; )
        {
            traders[random.Next(2)].PressAnything();
            // Now and then long enough for a whole sale.
            double pause = random.NextDouble() < 0.1 ? 12 : random.NextDouble() * 2;
            games.Run(pause);
            time += pause;
        }

        games.Run(40);
        games.Meet();
        Assert.True(games.Run(600, () => traders.All(trader => trader.IsSettled)), $"A sale has no end:\n{games.Story}");
        foreach (var trader in traders)
            trader.GoHome();
        games.Run(2);

        Assert.True(cars == traders.Sum(trader => trader.Cars), $"{cars} cars have become {traders.Sum(trader => trader.Cars)}:\n{games.Story}");
        int gain = traders.Sum(trader => trader.Money - trader.Earned) - money;
        Assert.True(gain == 0, $"{gain} money from nowhere:\n{games.Story}");
        TestContext.Current.SendDiagnosticMessage($"{games.Steps.Count(step => step == "finalized")} sales");
    }

    private sealed class Trader
    {
        private readonly GameHost _game;
        private readonly SaleGames _games;
        private readonly Random _random;

        public Trader(GameHost game, SaleGames games, Random random)
        {
            (_game, _games, _random) = (game, games, random);
            SaleGames.In(game, () => InventoryManager.Instance.AddCarsToInventory(["pip", "tumble", "sarissa", "solista"]));
        }

        public int Money => SaleGames.MoneyOf(_game);

        /// <summary>Without selling anything; negative for what he has spent.</summary>
        public int Earned { get; private set; }

        public int Cars =>
            Saves.GetData<InventoryData>().CarParts.Keys.Count(id => !CarsManager.IsBodyKit(id))
            + Saves.GetData<OwnedCarInstancesData>().Instances.Count;

        /// <summary>He knows of each car that he has sent whether it was bought.</summary>
        public bool IsSettled => Saves.GetData<CarSalesData>().OpenSales.Values.All(sale => sale.IsBought);

        private PersistentDataManager Saves => _game.Get<PersistentDataManager>();

        public void GoHome() => SaleGames.In(_game, GameStateManager.Instance.LoadMainMenu);

        public void PressAnything()
        {
            int what = _random.Next(90);
            SaleGames.In(_game, () => Press(what));
            if (what > 0)
                return;

            SaleGames.In(_game, _game.Get<NetworkSessionManager>().Shutdown);
            _games.Run(_random.Next(4));
            _games.Meet();
        }

        private void Press(int what)
        {
            var (seller, me) = (_game.Get<CarSeller>(), _game.Get<NetworkPlayerSpawner>().LocalPlayer!);
            switch (what)
            {
                case 0:
                    break;
                case < 12:
                    if (me.State == MPPlayerState.Character && seller.MayGetIn())
                        me.State = MPPlayerState.Car;
                    else
                        me.State = MPPlayerState.Character;
                    break;
                case < 36:
                    me.State = MPPlayerState.Character;
                    seller.TryListActiveCarForSale(_random.Next(1, 40_000));
                    break;
                case < 72:
                    Buy();
                    break;
                case < 76:
                    _games.Cut(_random.NextDouble() * 8);
                    break;
                case < 80:
                    // Mostly within the zone.
                    LevelManager.Instance.PlayerCar!.Teleport(Pose.At(new Vector3(_random.Next(-25, 25), 0.5f, _random.Next(-25, 25))));
                    break;
                default:
                    int earned = Math.Max(_random.Next(-40_000, 40_000), -Money);
                    GameEconomyManager.Instance.AddMoney(Math.Max(earned, 0));
                    GameEconomyManager.Instance.RemoveMoney(Math.Max(-earned, 0));
                    Earned += earned;
                    break;
            }
        }

        private void Buy()
        {
            string intent = _random.Next(2) == 0 ? MultiplayerCarSalePurchaseIntent.Drive : MultiplayerCarSalePurchaseIntent.SendToGarage;
            // Sometimes he tries it from his seat.
            if (_random.Next(5) > 0)
                _game.Get<NetworkPlayerSpawner>().LocalPlayer!.State = MPPlayerState.Character;
            if (SaleGames.OfferSeenBy(_game) is { } offer)
                _game.Get<NetworkCarSaleMessenger>().RequestBuyActiveCar(offer, intent);
        }
    }
}
