using Movaria.Game.Cars.Ownership;
using Movaria.Game.Saving;

namespace Movaria.Game.Multiplayer.CarSales.Ownership;

/// <param name="DeletedLiveryProjectIds">The caller deletes their files, after the write.</param>
/// <param name="Reason">Why nothing was changed.</param>
internal readonly record struct MultiplayerCarSaleInventoryMutationResult(
    bool Success,
    IReadOnlyList<string> DeletedLiveryProjectIds,
    string? Reason = null
);

/// <summary>Takes a sold car out of its seller's records, with its looks and upgrades, and marks what it changes.</summary>
internal static class MultiplayerCarSaleInventoryMutation
{
    public const string MissingSoldVehicleReason = "Sold vehicle identity is missing or incomplete.",
        UnknownSoldVehicleReason = "Sold vehicle was not found in the provided seller data.";

    /// <param name="wornLiveryProjectId">The one that the car wears, under whatever id that is kept.</param>
    public static MultiplayerCarSaleInventoryMutationResult RemoveSoldVehicle(
        MultiplayerCarSaleVehicleIdentity soldVehicle,
        string? wornLiveryProjectId,
        PersistentDataManager saves
    )
    {
        if (!MultiplayerCarSaleTransferPlanner.IsIdentifiedOwnedVehicle(soldVehicle))
            return new(false, [], MissingSoldVehicleReason);
        return soldVehicle.Kind == MultiplayerCarSaleVehicleKind.BaseCar
            ? RemoveBaseCar(soldVehicle, wornLiveryProjectId, saves)
            : RemoveCustomInstance(soldVehicle, wornLiveryProjectId, saves);
    }

    private static MultiplayerCarSaleInventoryMutationResult RemoveBaseCar(
        in MultiplayerCarSaleVehicleIdentity sold,
        string? wornLivery,
        PersistentDataManager saves
    )
    {
        var (inventory, car) = (saves.GetData<InventoryData>(), sold.BaseCarId!);
        if (!(inventory.CarParts.Remove(car) | inventory.ExplicitlyOwnedCars.Remove(car) | inventory.CarUnlockTimes.Remove(car)))
            return new(false, [], UnknownSoldVehicleReason);

        // The kit that it wears stands there like a second car, and goes with it.
        if (sold.VariationId is { } kit)
        {
            inventory.CarParts.Remove(kit);
            inventory.ExplicitlyOwnedCars.Remove(kit);
        }

        inventory.SoldCars.Add(car);
        saves.SaveData<InventoryData>();
        return Clean(sold, null, wornLivery, saves);
    }

    private static MultiplayerCarSaleInventoryMutationResult RemoveCustomInstance(
        in MultiplayerCarSaleVehicleIdentity sold,
        string? wornLivery,
        PersistentDataManager saves
    )
    {
        if (!saves.GetData<OwnedCarInstancesData>().Instances.Remove(sold.InstanceId!, out var copy))
            return new(false, [], UnknownSoldVehicleReason);

        saves.SaveData<OwnedCarInstancesData>();
        return Clean(
            sold with
            {
                BaseCarId = CustomCarInstanceIdGenerator.FirstNonEmpty(copy.baseCarId, sold.BaseCarId),
            },
            CustomCarInstanceIdGenerator.FirstNonEmpty(copy.liveryProjectId, sold.LiveryProjectId),
            wornLivery,
            saves
        );
    }

    private static MultiplayerCarSaleInventoryMutationResult Clean(
        in MultiplayerCarSaleVehicleIdentity sold,
        string? ownLivery,
        string? wornLivery,
        PersistentDataManager saves
    ) =>
        new(
            true,
            OwnedVehicleVisualPersistenceCleanup
                .CleanupAfterSale(sold.BaseCarId ?? "", sold.InstanceId, sold.VariationId, ownLivery, [wornLivery], saves)
                .DeletedLiveryProjectIds
        );
}
