using System.Text;
using Movaria.Game.Cars;
using Movaria.Game.Cars.Ownership;
using Movaria.Game.City;
using Movaria.Game.Driving.Keys;
using Movaria.Game.Livery;
using Movaria.Game.Multiplayer.CarSales;
using Movaria.Game.Multiplayer.Nameplates;
using Movaria.Game.OnFoot.Movement;
using Movaria.Game.Saving;
using Movaria.Game.States;
using Movaria.Plays.Driving;

namespace Movaria.Plays.Multiplayer;

/// <summary>How a player sells his car, and how another buys it.</summary>
internal static class CarSaleWords
{
    /// <summary>Puts the car on one of the eight places of a sale zone.</summary>
    public static async Task GoToSaleZone(this Player player, int place, bool facesStreet, int number = 0)
    {
        var zone = CityMap.Instance.Places.SaleZones[number];
        player.Car.Teleport(Pose.Facing(zone.SaleBay(place) + Vector3.UnitY, facesStreet ? -zone.Frame.Ahead : zone.Frame.Ahead));
        await player.Wait(1);
    }

    /// <summary>Names a price for the car that he sits in; he gets out to stand beside it.</summary>
    public static async Task OfferCar(this Player seller, int price)
    {
        await seller.Until("the car can be sold here", () => seller.Game.Get<NameplateOffers>().AtHand is SellAction);
        await seller.Picture("sell-button");
        await seller.Press(DrivingAction.NameplateOffer);
        await seller.Until("he is asked for a price", () => seller.Sees("SalePrice"));
        await seller.Wait(0.7f);
        for (int i = 0; i < 8; i++)
            await seller.Press(Key.Backspace);
        await seller.Type($"{price - 2_000}");
        await seller.Press(PadButton.Up);
        await seller.Press(PadButton.Up);
        await seller.Picture("price");
        await seller.Press(Key.Enter);
        await seller.Until("he stands beside his car", () => LevelManager.Instance.Walker is not null);
    }

    /// <summary>Buys the nearest car on offer, gets out of his own for it and into the new one.</summary>
    public static async Task BuyCar(this Player buyer)
    {
        var before = buyer.Car;
        var offers = buyer.Game.Get<NameplateOffers>();
        await buyer.Until("a car is on offer", () => offers.AtHand is BuyAction);
        await buyer.Wait(0.5f);
        await buyer.Picture("on-offer");
        await buyer.Press(DrivingAction.NameplateOffer);
        await buyer.Until("he looks at it", () => buyer.Sees("Drive"));
        await buyer.Wait(0.7f);
        await buyer.Picture("buy");
        await buyer.Press(Key.Enter);
        await buyer.Until("a press too many buys nothing", () => !buyer.Sees("Drive"));
        await buyer.Press(DrivingAction.NameplateOffer);
        await buyer.Until("he looks at it again", () => buyer.Sees("Drive"));
        await buyer.Wait(0.7f);
        await buyer.Click("Drive");
        await buyer.Until("he has the car", () => buyer.Car != before);
        await buyer.Wait(1);
        await buyer.Picture("bought");
        await buyer.GetIntoNewCar();
    }

    /// <summary>After a sale, both stand on foot beside the car that is theirs from now on.</summary>
    public static async Task GetIntoNewCar(this Player player)
    {
        player.Check("he stays on foot", LevelManager.Instance.Walker is not null && !player.Car.IsAwake);
        LevelManager.Instance.Walker!.GetRequired<CharacterCapsule>().Teleport(player.Car.Transform.ToWorld(new(-2, 0, 0)));
        await player.Wait(0.2f);
        await player.Press(DrivingAction.GetInOrOut);
        await player.Until("he sits in his new car", () => LevelManager.Instance.Walker is null && player.Car.IsAwake);
    }

    /// <summary>All that is saved of one of his cars, as one text: two that are the same in every part have the same.</summary>
    /// <param name="context">Null for the selected one.</param>
    public static string RecordOf(this Player player, SelectedCarContext? context = null)
    {
        var saves = player.Game.Get<PersistentDataManager>();
        var car = context ?? new OwnedCarInstanceResolver(saves).ResolveSelectedCar();
        var looks = saves.GetData<CarsTuningData>();
        var look = looks.Data[car.GetTuningKey()!];
        player.Game.Get<LiveryPersistence>().TryLoadJson(car.GetLiveryProjectId()!, out string? livery);
        return string.Join(
            '\n',
            car.variationId,
            Text(look.CarPartCollection),
            Text(look.PaintData),
            look.PlateData.PlateString,
            Text(saves.GetData<CarsPerformanceData>().Data[car.GetPerformanceKey()!].PerformanceSaveData),
            Text(looks.SuspensionStates[car.GetSuspensionKey()!]),
            livery
        );
    }

    private static string Text<T>(T record) => Encoding.UTF8.GetString(Json.Write(record));
}
