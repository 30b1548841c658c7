/*
 * Sells a car from one game to another and follows car and money on both sides. Run prepares the
 * seller's car, brings both players to a sale zone, lets the sale happen and watches the buyer
 * drive off. The record of the car and the seller's starting money are kept in fields, since
 * LookIntoBothGarages compares them the next day with what both games have saved. Work for the
 * buyer goes through friend.Does, so that static instances there mean his game.
 */
using Movaria.Cars.Body;
using Movaria.Game.Cars;
using Movaria.Game.Cars.Ownership;
using Movaria.Game.Cars.Performance;
using Movaria.Game.Economy;
using Movaria.Game.Livery;
using Movaria.Game.Looks;
using Movaria.Game.Multiplayer.CarSales;
using Movaria.Game.Multiplayer.Nameplates;
using Movaria.Game.Multiplayer.Vehicles;
using Movaria.Game.Progress;
using Movaria.Game.Saving;
using Movaria.Game.States;
using Movaria.Plays.City;
using Movaria.Plays.Driving;
using Movaria.Plays.Garage;
using Movaria.Plays.Livery;

namespace Movaria.Plays.Multiplayer;

/// <summary>A tuned and painted car changes hands between two games, and is driven off; the next day it is in exactly one garage.</summary>
internal sealed class CarSale : Play
{
    private const string SoldCar = "veyle",
        NextCar = "sarissa";

    /// <summary>
    /// The sums differ so that each side can be told apart: the seller goes from 1,000 to 91,000,
    /// the buyer from 200,000 to 110,000.
    /// </summary>
    private const int Price = 90_000,
        BuyersMoney = 200_000;

    /// <summary>
    /// Set in Run and read by LookIntoBothGarages, so both have to run on the same object.
    /// </summary>
    private string _sold = "";
    private int _sellersMoney;

    public override Func<Player, Task>? NextDay => LookIntoBothGarages;

    public override async Task Run(Player player)
    {
        await player.Open<Game.Startup.GarageOpening>();
        Prepare(player);
        // Taken after Prepare has saved its changes and before the sale, when the car is still the
        // selected one.
        _sold = player.RecordOf();
        var friend = await player.BringFriend();
        await player.MeetInCity("Anna");
        await friend.Does(guest => guest.MeetInCity("Ben"));
        GameEconomyManager.Instance.SetMoney(_sellersMoney = 1_000);
        await friend.Does(async _ => GameEconomyManager.Instance.SetMoney(BuyersMoney));
        await player.GoToSaleZone(5, facesStreet: true);
        await friend.Does(guest => guest.GoToSaleZone(1, facesStreet: false));

        await player.OfferCar(Price);
        await player.Wait(1);
        await player.Picture("offered");
        // Remembered before the purchase, since player.Car is the next car afterwards.
        var place = player.Car.Transform.Position;
        await friend.Does(guest => guest.BuyCar());
        await player.Until("the seller has been paid", () => GameEconomyManager.Instance.GetMoney() == _sellersMoney + Price, atMost: 5);
        await player.Wait(1);
        await player.Picture("paid");
        var next = player.Car.Transform;
        await player.PictureFrom(next.ToWorld(new(-6, 2.2f, 7)), next.ToWorld(new(0, 1, 0)), "next-car");
        // Less than 4 m would put the new car into the sold one, more than 8 m would no longer be
        // beside it.
        float away = Vector3.Distance(place, player.Car.Transform.Position);
        player.Check(
            $"the seller's next car is beside the place of the sold one ({away:0.0} m)",
            player.Car.Design.Id == NextCar && away is > 4 and < 8
        );
        player.Check("events name the car that he has now", LevelManager.Instance.SelectedCarName() == NextCar);
        await player.GetIntoNewCar();
        await friend.Does(DriveOff);
        // Single also demands that exactly one other car is known; a leftover of the sold one
        // would make it throw.
        player.Check(
            "he sees his old car drive off",
            player.Game.World.FindAll<RemoteCar>().Single() is { Shared.Variation.Value: SoldCar, Car: not null }
        );
        await player.Picture("gone");
    }

    /// <summary>
    /// Gives the car tuning, paint, plate, suspension, performance and livery that depart from the
    /// factory state, so that RecordOf shows whatever gets lost in the sale. RecordOf looks entries
    /// up by key, so they have to be saved here first.
    /// </summary>
    private static void Prepare(Player player)
    {
        var (game, saves) = (player.Game, PersistentDataManager.Instance);
        InventoryManager.Instance.AddCarsToInventory([SoldCar, NextCar]);
        saves.GetDataHandler<ProgressDataHandler>().SelectCar(SoldCar);
        var design = game.Get<CarsDatabase>().FindVariation(SoldCar)!.Design;

        var look = game.Get<VehicleTuningController>().GetFactoryTuningData(SoldCar);
        look.PlateData.PlateString = "SOLD 1";
        var parts = look.CarPartCollection.GetCarParts();
        // Single throws if the factory list has no such spoiler, or two.
        parts.Single(part => part.Id == "Spoiler_Stock").Id = "Spoiler_gt";
        look.PaintData.CarPartsColors[0].ColorProperties[0].Value = new StoredColor(0.9f, 0.75f, 0.1f, 1);
        // The key is made from the same kind of context that the game resolves for a selected car,
        // so the record is found under it later.
        saves.GetDataHandler<TuningDataHandler>().SaveData(new SelectedCarContext { baseCarId = SoldCar }.GetTuningKey()!, look);
        saves.GetDataHandler<TuningDataHandler>().SaveSuspensionState(SoldCar, new SuspensionTuningState { FrontCamber = -3, RearCamber = -2 });
        game.Get<CarRigs>().UpgradeToMax(design);
        game.Get<LiveryPersistence>().SaveJson(SoldCar, TestLivery.For(game, design, new LiveryMap(design)));
    }

    private static async Task DriveOff(Player guest)
    {
        guest.Check("it is the car that he has seen", guest.Car.Design.Id == SoldCar);
        var start = guest.Car.Transform.Position;
        await guest.GetReadyToDrive();
        guest.Hold(Key.W);
        await guest.Wait(2);
        // A straight line from start to end, not the length of the way.
        float way = Vector3.Distance(start, guest.Car.Transform.Position);
        guest.Check($"he drives it off ({way:0} m)", way > 3);
        // Asked while W is still held, so the car is moving.
        guest.Check("a car that drives isn't for sale", guest.Game.Get<NameplateOffers>().AtHand is not SellAction);
        guest.Release(Key.W);
        await guest.Picture("drives-off");
    }

    private async Task LookIntoBothGarages(Player player)
    {
        await player.Open<Game.Startup.GarageOpening>();
        var friend = await player.BringFriend();
        // Taken from each game by name, as the two saves are compared side by side here.
        var (sellers, buyers) = (player.Game.Get<PersistentDataManager>(), friend.Game.Get<PersistentDataManager>());
        player.Check("the seller's car is gone", !sellers.GetData<InventoryData>().CarParts.ContainsKey(SoldCar));
        player.Check("the money is his", sellers.GetData<EconomyData>().Money == _sellersMoney + Price);
        player.Check("and no longer the buyer's", buyers.GetData<EconomyData>().Money == BuyersMoney - Price);
        // Counted among the instances, so a sale that was booked twice fails as well as one that
        // was lost.
        player.Check(
            "the buyer has the car, once",
            buyers.GetData<OwnedCarInstancesData>().Instances.Values.Count(car => car.baseCarId == SoldCar) == 1
        );
        // RecordOf takes the friend's selected car, so this also requires that the bought car is
        // still selected.
        player.Check("it is the same in every part", friend.RecordOf() == _sold);
        await friend.Does(async guest =>
        {
            await guest.Click("Garage");
            await guest.Click("FilterCustom");
            await guest.UntilInGarageScreen();
            await guest.UntilOnStand(SoldCar);
            await guest.Wait(1);
            await guest.Picture("garage");
        });
    }
}
