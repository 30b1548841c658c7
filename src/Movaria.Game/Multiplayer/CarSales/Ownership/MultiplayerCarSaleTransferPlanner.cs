using Movaria.Game.Cars;
using Movaria.Game.Cars.Ownership;
using Movaria.Game.Economy;
using static Movaria.Game.Cars.Ownership.CustomCarInstanceIdGenerator;

namespace Movaria.Game.Multiplayer.CarSales.Ownership;

internal enum MultiplayerCarSaleVehicleKind
{
    None,

    /// <summary>One of the catalogue.</summary>
    BaseCar,

    /// <summary>A copy with an identity of its own.</summary>
    CustomInstance,
}

/// <summary>Which of the player's cars it is.</summary>
internal readonly record struct MultiplayerCarSaleVehicleIdentity(
    MultiplayerCarSaleVehicleKind Kind,
    string? BaseCarId,
    string? InstanceId = null,
    string? VariationId = null,
    string? LiveryProjectId = null
);

/// <summary>The car that the seller has after the sale.</summary>
/// <param name="Reason">Why there is none.</param>
internal readonly record struct MultiplayerCarSaleFallbackSelection(
    bool Success,
    string? SelectedCarName,
    string? SelectedCarInstanceId,
    string? Reason = null
);

/// <summary>Tells which car is being sold, and what remains to its seller.</summary>
internal static class MultiplayerCarSaleTransferPlanner
{
    public const string NoFallbackReason = "No fallback owned vehicle is available after excluding the sold vehicle.";

    /// <param name="spawnedContext">What the car itself says of its owner. Without it the saved selection counts.</param>
    public static MultiplayerCarSaleVehicleIdentity IdentifySoldVehicle(
        SelectedCarContext? selectedContext,
        string? selectedBaseCarName,
        OwnedVehicleInstanceContext? spawnedContext
    )
    {
        var (isCustom, instance, variation) = spawnedContext is null
            ? (selectedContext?.isCustomInstance ?? false, selectedContext?.instanceId, selectedContext?.variationId)
            : (spawnedContext.IsCustomInstance, spawnedContext.InstanceId, spawnedContext.VariationId);
        string? livery = (spawnedContext as ICarSaveKeys ?? selectedContext)?.GetLiveryProjectId();
        if (isCustom)
            return string.IsNullOrEmpty(instance)
                ? default
                : new(
                    MultiplayerCarSaleVehicleKind.CustomInstance,
                    FirstNonEmpty(spawnedContext?.BaseCarId, selectedContext?.baseCarId, selectedBaseCarName),
                    instance,
                    variation,
                    livery
                );
        return FirstNonEmpty(spawnedContext?.BaseCarId, selectedBaseCarName, selectedContext?.baseCarId) is { } car
            ? new(MultiplayerCarSaleVehicleKind.BaseCar, car, null, variation, livery)
            : default;
    }

    public static bool IsIdentifiedOwnedVehicle(in MultiplayerCarSaleVehicleIdentity identity) =>
        identity.Kind switch
        {
            MultiplayerCarSaleVehicleKind.BaseCar => !string.IsNullOrWhiteSpace(identity.BaseCarId),
            MultiplayerCarSaleVehicleKind.CustomInstance => !string.IsNullOrWhiteSpace(identity.InstanceId),
            _ => false,
        };

    /// <summary>Whether a car of the player is the sold one. If he sells the catalogue's car he keeps its copies, and the other way round.</summary>
    public static bool IsSoldVehicleCandidate(in MultiplayerCarSaleVehicleIdentity sold, string? candidateBaseCarId, string? candidateInstanceId) =>
        sold.Kind switch
        {
            MultiplayerCarSaleVehicleKind.BaseCar => string.IsNullOrEmpty(candidateInstanceId)
                && !string.IsNullOrEmpty(candidateBaseCarId)
                && sold.BaseCarId == candidateBaseCarId,
            MultiplayerCarSaleVehicleKind.CustomInstance => !string.IsNullOrEmpty(candidateInstanceId) && sold.InstanceId == candidateInstanceId,
            _ => false,
        };

    /// <summary>The most valuable car that remains: those paid in coins first, and among equals a copy. Without prices, the first.</summary>
    /// <param name="priceOf">Null for a car without a price.</param>
    public static MultiplayerCarSaleFallbackSelection ChooseFallback(
        MultiplayerCarSaleVehicleIdentity soldVehicle,
        IEnumerable<string>? ownedBaseCars,
        IEnumerable<OwnedCarInstanceData>? ownedCustomInstances,
        Func<string, ItemPriceData?>? priceOf = null
    )
    {
        var remaining = CopiesAmong(ownedCustomInstances)
            .Select(copy => (Car: copy.baseCarId, Instance: (string?)copy.instanceId))
            .Concat(CarsAmong(ownedBaseCars).Select(car => (Car: car, Instance: (string?)null)))
            .Where(candidate => !IsSoldVehicleCandidate(soldVehicle, candidate.Car, candidate.Instance))
            // The sort is stable: of cars with the same value the first one stays first.
            .OrderByDescending(candidate => ValueOf(priceOf?.Invoke(candidate.Car)));
        return IsIdentifiedOwnedVehicle(soldVehicle) && remaining.FirstOrDefault() is { Car: { } next } found
            ? new(true, next, found.Instance)
            : new(false, null, null, NoFallbackReason);
    }

    private static (int Currency, float Price) ValueOf(ItemPriceData? price) =>
        price?.CurrencyType switch
        {
            null => (0, 0),
            CurrencyType.Hard => (3, price.Price),
            CurrencyType.Soft => (2, price.Price),
            _ => (1, price.Price),
        };

    /// <summary>Bought body kits stand in the inventory like cars, but nobody can drive away in one.</summary>
    private static IEnumerable<string> CarsAmong(IEnumerable<string>? owned) =>
        (owned ?? []).Where(id => !string.IsNullOrWhiteSpace(id) && !CarsManager.IsBodyKit(id));

    private static IEnumerable<OwnedCarInstanceData> CopiesAmong(IEnumerable<OwnedCarInstanceData>? owned) =>
        (owned ?? []).Where(copy => !string.IsNullOrWhiteSpace(copy?.instanceId));
}
