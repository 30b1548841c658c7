using Movaria.Game.Cars;
using Movaria.Game.Cars.Ownership;
using Movaria.Game.Economy;
using Movaria.Game.Online;
using Movaria.Game.Progress;
using Movaria.Game.Saving;

namespace Movaria.Game.Garage;

/// <summary>Sells cars and body kits. A kit for a car that the player lacks comes as a bundle with that car.</summary>
public static class CarPurchase
{
    public static bool IsOwned(string vehicleId) =>
        InventoryManager.Instance.HasCar(vehicleId) && InventoryManager.Instance.HasCar(CarsManager.GetCarIdFromBodyKit(vehicleId));

    /// <summary>Null for what the player has already, and for what has no price.</summary>
    public static ItemPriceData? PriceOf(string vehicleId)
    {
        var (inventory, prices) = (InventoryManager.Instance, GameEconomyManager.Instance.ItemPriceRepo);
        string carId = CarsManager.GetCarIdFromBodyKit(vehicleId);
        string priceId =
            vehicleId == carId || inventory.HasCar(carId) ? vehicleId
            // He may have kept the kit when he sold the car.
            : inventory.HasCar(vehicleId) ? carId
            : CarsManager.GetBundleId(vehicleId);
        return !IsOwned(vehicleId) && prices.HasItemPrice(priceId) ? prices.GetItemPrice(priceId) : null;
    }

    /// <summary>Takes the money, hands the car over and selects it, all in one write.</summary>
    public static bool TryBuy(string vehicleId)
    {
        if (CarsManager.Instance.GetVariation(vehicleId) is null || PriceOf(vehicleId) is not { } price)
            return false;
        string carId = CarsManager.GetCarIdFromBodyKit(vehicleId);
        GameEconomyManager.Instance.BuyItem(
            price.Id,
            () => HandOver(carId, vehicleId),
            spendSinkDefinitionOverride: AnalyticsKeywords.Sink.CAR_PURCHASE,
            spendCategoryOverride: CarsManager.Instance.GetCarCategory(carId).ToString(),
            spendSubcategoryOverride: AnalyticsKeywords.Sink.NOT_APLICABLE_CAR_PURCHASE,
            spendItemOverride: price.CurrencyType == CurrencyType.Soft ? vehicleId : null
        );
        return IsOwned(vehicleId);
    }

    /// <summary>Gives the car and selects it. Whoever calls this saves.</summary>
    internal static void HandOver(string carId, string vehicleId)
    {
        var (inventory, saves, messenger) = (InventoryManager.Instance, PersistentDataManager.Instance, GameHost.Current.Get<Messenger>());
        inventory.AddCarToInventory(carId);
        saves.GetDataHandler<TuningDataHandler>().SetSelectedBodyKit(carId, vehicleId);
        saves.GetDataHandler<ProgressDataHandler>().SelectCar(carId);
        if (vehicleId != carId)
        {
            inventory.AddCarToInventory(vehicleId);
            inventory.AddCarPartToInventory(carId, vehicleId);
            messenger.Publish(Topics.CharacterGarageAnimation.NEW_CAR_CUSTOMIZATION_PART_BOUGHT);
        }

        messenger.Publish(Topics.CharacterGarageAnimation.NEW_NON_IAP_CAR_BOUGHT);
        messenger.Publish(Topics.UI.REFRESH_MISSIONS_UI);
    }
}
