using Movaria.Game.Cars.Ownership;
using Movaria.Game.Saving;
using static Movaria.Game.Cars.Ownership.CustomCarInstanceIdGenerator;

namespace Movaria.Game.Multiplayer.CarSales.Ownership;

/// <summary>Takes a sold car out of its seller's records, with its looks, parts and upgrades, and marks what it changes.</summary>
internal static class MultiplayerCarSaleInventoryMutation
{
    public const string MissingSoldVehicleReason = "Sold vehicle identity is missing or incomplete.",
        UnknownSoldVehicleReason = "Sold vehicle was not found in the provided seller data.";

    /// <summary>Why it can't be taken out; null if it can.</summary>
    public static string? FaultOf(in MultiplayerCarSaleVehicleIdentity sold, PersistentDataManager saves)
    {
        if (!MultiplayerCarSaleTransferPlanner.IsIdentifiedOwnedVehicle(sold))
            return MissingSoldVehicleReason;

        var inventory = saves.GetData<InventoryData>();
        bool isKnown =
            sold.Kind == MultiplayerCarSaleVehicleKind.CustomInstance
                ? saves.GetData<OwnedCarInstancesData>().Instances.ContainsKey(sold.InstanceId!)
                : inventory.CarParts.ContainsKey(sold.BaseCarId!)
                    || inventory.ExplicitlyOwnedCars.Contains(sold.BaseCarId!)
                    || inventory.CarUnlockTimes.ContainsKey(sold.BaseCarId!);
        return isKnown ? null : UnknownSoldVehicleReason;
    }

    /// <param name="wornLiveryProjectId">The one that the car wears, under whatever id that is kept.</param>
    /// <returns>Liveries that no car has any more: the caller deletes their files, after the write.</returns>
    public static IReadOnlyList<string> RemoveSoldVehicle(
        in MultiplayerCarSaleVehicleIdentity sold,
        string? wornLiveryProjectId,
        PersistentDataManager saves
    )
    {
        if (FaultOf(sold, saves) is { } fault)
            throw new InvalidOperationException(fault);

        var (car, ownLivery) = (sold.BaseCarId, (string?)null);
        if (sold.Kind == MultiplayerCarSaleVehicleKind.CustomInstance)
        {
            saves.GetData<OwnedCarInstancesData>().Instances.Remove(sold.InstanceId!, out var copy);
            (car, ownLivery) = (FirstNonEmpty(copy!.baseCarId, car), FirstNonEmpty(copy.liveryProjectId, sold.LiveryProjectId));
            saves.SaveData<OwnedCarInstancesData>();
            saves.GetData<InventoryData>().PartsOfUnownedCars.Remove(copy.instanceId);
            saves.SaveData<InventoryData>();
        }
        else
            RemoveBaseCar(sold, saves);

        return OwnedVehicleVisualPersistenceCleanup.CleanupAfterSale(
            car ?? "",
            sold.InstanceId,
            sold.VariationId,
            ownLivery,
            [wornLiveryProjectId],
            saves
        );
    }

    private static void RemoveBaseCar(in MultiplayerCarSaleVehicleIdentity sold, PersistentDataManager saves)
    {
        var inventory = saves.GetData<InventoryData>();
        // The kit that it wears stands there like a second car, and goes with it. The others stay the seller's.
        foreach (string id in (IEnumerable<string>)[sold.BaseCarId!, .. sold.VariationId is { } kit ? [kit] : (string[])[]])
        {
            inventory.CarParts.Remove(id);
            inventory.ExplicitlyOwnedCars.Remove(id);
            inventory.CarUnlockTimes.Remove(id);
        }

        inventory.SoldCars.Add(sold.BaseCarId!);
        saves.SaveData<InventoryData>();
    }
}
