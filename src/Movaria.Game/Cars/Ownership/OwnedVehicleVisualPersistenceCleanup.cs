using Movaria.Game.Saving;

namespace Movaria.Game.Cars.Ownership;

/// <summary>Removes the saves of cars that the player no longer has, and marks the records it changes.</summary>
public static class OwnedVehicleVisualPersistenceCleanup
{
    /// <summary>Call it when the car has left the inventory. For a catalogue car there is no instance id and no livery id.</summary>
    /// <returns>The liveries that went with it: the caller deletes their files.</returns>
    public static string[] CleanupAfterSale(
        string baseCarId,
        string? soldInstanceId,
        string? soldVariationId,
        string? soldLiveryProjectId,
        IEnumerable<string?>? baseLiveryProjectIds,
        PersistentDataManager saves
    )
    {
        var tuning = saves.GetData<CarsTuningData>();
        List<string?> tuningKeys = [soldInstanceId];
        List<string?> performanceKeys = [soldInstanceId];
        List<string?> liveries = [soldLiveryProjectId];
        // What is kept under the model's id belongs to the catalogue's car alone: whoever buys that again gets a new one, also if
        // he still has a copy. When a copy is sold, the player may own a car that a damaged inventory has forgotten.
        if (
            !IsOwned(baseCarId, saves.GetData<InventoryData>())
            && (soldInstanceId is null || saves.ConditionOf<InventoryData>() is not (FileCondition.Lost or FileCondition.Restored))
        )
        {
            tuningKeys.AddRange(new SelectedCarContext { baseCarId = baseCarId }.GetTuningKey(), baseCarId, soldVariationId);
            // Each body kit has its own suspension.
            tuningKeys.AddRange(
                tuning.Data.Keys.Concat(tuning.SuspensionStates.Keys).Where(key => CarsManager.GetCarIdFromBodyKit(key) == baseCarId)
            );
            performanceKeys.Add(baseCarId);
            liveries.AddRange(baseLiveryProjectIds ?? []);
        }

        if (Named(tuningKeys).Count(key => RemoveTuning(key, tuning)) > 0)
            saves.SaveData<CarsTuningData>();
        if (Named(performanceKeys).Count(saves.GetData<CarsPerformanceData>().Data.Remove) > 0)
            saves.SaveData<CarsPerformanceData>();
        return [.. Named(liveries)];
    }

    /// <summary>
    /// For a catalogue car that the garage shows. After a damaged or missing inventory every car would seem to be
    /// nobody's, so nothing is removed then.
    /// </summary>
    /// <inheritdoc cref="CleanupAfterSale"/>
    public static string[] ReconcileGarageBaseEntry(string baseCarId, IEnumerable<string?>? baseLiveryProjectIds, PersistentDataManager saves) =>
        saves.ConditionOf<InventoryData>() is FileCondition.Good ? CleanupAfterSale(baseCarId, null, null, null, baseLiveryProjectIds, saves) : [];

    private static bool IsOwned(string carId, InventoryData inventory) =>
        inventory.ExplicitlyOwnedCars.Contains(carId) || inventory.CarParts.ContainsKey(carId) || inventory.CarUnlockTimes.ContainsKey(carId);

    private static bool RemoveTuning(string key, CarsTuningData tuning) =>
        tuning.Data.Remove(key) | tuning.SelectedBodyKits.Remove(key) | tuning.SuspensionStates.Remove(key);

    private static IEnumerable<string> Named(IEnumerable<string?> ids) => ids.OfType<string>().Where(id => id.Length > 0).Distinct();
}
