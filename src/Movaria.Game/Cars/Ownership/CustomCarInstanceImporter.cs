/*
 * Takes over a car from a snapshot in three stages. FaultOf first checks the request, the snapshot
 * and the three records. Then an instance id is settled, and it becomes the key for the copied
 * look, upgrades and suspension as well as for the instance itself. Each copy is detached from its
 * source, so that tuning one car does not change the other. The livery is copied through the
 * caller's delegate, and the instance is entered in its record last.
 */
using Movaria.Game.Cars.Performance;
using static Movaria.Game.Cars.Ownership.CustomCarInstanceIdGenerator;

namespace Movaria.Game.Cars.Ownership;

/// <summary>
/// Makes a car that somebody hands over one of the player's own, with copies of its look, upgrades, suspension and
/// livery. All of it happens in memory: the caller saves the three records together.
/// </summary>
public static class CustomCarInstanceImporter
{
    internal const string DefaultSource = "MultiplayerPurchase";

    /// <param name="copyLivery">From one project id to another, where there are liveries.</param>
    public static CustomCarInstanceImportResult Import(
        CustomCarInstanceImportRequest? request,
        CustomCarInstanceSnapshot? snapshot,
        OwnedCarInstancesData? ownedInstancesData,
        CarsTuningData? tuningData,
        CarsPerformanceData? performanceData,
        Action<string, string>? copyLivery = null
    )
    {
        // Runs before anything is written, so a refused import leaves the records as they were.
        // The null-forgiving marks below rely on it.
        if (FaultOf(request, snapshot, ownedInstancesData, tuningData, performanceData) is { } fault)
            return CustomCarInstanceImportResult.Failed(fault);

        // A requested id is used unchanged. If it is taken already, the entries under it are
        // overwritten, so the caller has to pick a free one.
        string id = FirstNonEmpty(request!.requestedInstanceId) ?? NewInstanceId(request.source, snapshot!.baseCarId);
        // Without a name the copy carries its base car's id, which GarageCarEntryProvider reads as
        // unnamed. A livery id that cannot be a file name is replaced by a new one.
        var instance = new OwnedCarInstanceData
        {
            instanceId = id,
            baseCarId = snapshot!.baseCarId!,
            lockedVariationId = snapshot.lockedVariationId!,
            displayName = FirstNonEmpty(snapshot.displayName, snapshot.baseCarId)!,
            bodyKitLocked = true,
            isEditable = true,
            source = FirstNonEmpty(request.source, DefaultSource)!,
            liveryProjectId = SafeLiveryId(FirstNonEmpty(request.requestedLiveryProjectId) ?? NewLiveryProjectId(id)),
            acquiredAt = request.acquiredAt,
        };

        // A missing source entry is no error: the copy then simply gets no look of its own here.
        // The same goes for upgrades and suspension below.
        if (Entry(tuningData!.Data ??= [], snapshot.sourceTuningKey) is { } look)
            tuningData.Data[id] = CopyOf(look, id);
        // The record is built anew because its Id is read-only and has to match the new key.
        if (Entry(performanceData!.Data ??= [], snapshot.sourcePerformanceKey) is { } upgrades)
            performanceData.Data[id] = new PerformanceData(id) { PerformanceSaveData = CopyOf(upgrades.PerformanceSaveData) };
        if (Entry(tuningData.SuspensionStates ??= [], snapshot.sourceSuspensionKey) is { } suspension)
            tuningData.SuspensionStates[id] = suspension.Clone();
        // Comes after the livery id is settled, as that is the target. A failed copy is only
        // logged, and the import still succeeds.
        CopyLivery(snapshot.sourceLiveryProjectId, instance.liveryProjectId, copyLivery);
        (ownedInstancesData!.Instances ??= [])[id] = instance;
        return CustomCarInstanceImportResult.Succeeded(instance);
    }

    /// <summary>It becomes the name of a file.</summary>
    private static string SafeLiveryId(string id) => !id.Contains('/') && PlayerFiles.IsValidName(id + ".json") ? id : NewLiveryProjectId(null);

    /// <summary>
    /// The first fault found is the one reported. The null checks on the snapshot's ids stand
    /// before the list checks that use them, and a null or empty list of valid ids accepts any id.
    /// </summary>
    private static string? FaultOf(
        CustomCarInstanceImportRequest? request,
        CustomCarInstanceSnapshot? snapshot,
        OwnedCarInstancesData? ownedInstancesData,
        CarsTuningData? tuningData,
        CarsPerformanceData? performanceData
    ) =>
        request is null ? "Missing import request."
        : snapshot is null ? "Missing custom car snapshot."
        : string.IsNullOrEmpty(snapshot.baseCarId) ? "Snapshot baseCarId is required."
        : string.IsNullOrEmpty(snapshot.lockedVariationId) ? "Snapshot lockedVariationId is required."
        : request.validBaseCarIds is { Length: > 0 } cars && !cars.Contains(snapshot.baseCarId) ? $"Invalid base car '{snapshot.baseCarId}'."
        : request.validVariationIds is { Length: > 0 } kits && !kits.Contains(snapshot.lockedVariationId)
            ? $"Invalid variation '{snapshot.lockedVariationId}'."
        : ownedInstancesData is null ? "OwnedCarInstancesData is required."
        : tuningData is null ? "CarsTuningData is required."
        : performanceData is null ? "CarsPerformanceData is required."
        : null;

    /// <summary>
    /// Null covers both an empty key and a key without an entry, so callers need a single check.
    /// </summary>
    private static T? Entry<T>(Dictionary<string, T> saved, string? key)
        where T : class => string.IsNullOrEmpty(key) ? null : saved.GetValueOrDefault(key);

    private static TuningData CopyOf(TuningData look, string id)
    {
        // A look that cannot be written and read back does not stop the import: the car gets a
        // new, default look under its own id instead.
        try
        {
            return Json.Read<TuningData>(Json.Write(look));
        }
        catch (Exception exception)
        {
            GameHost.Current.Log.Warning($"CustomCarInstanceImporter falling back to default clone for {nameof(TuningData)}: {exception.Message}");
            return new TuningData(id);
        }
    }

    // A record is all members and lists: written and read again, it shares nothing with its source.
    private static CarPerformanceSaveData CopyOf(CarPerformanceSaveData? upgrades)
    {
        var copy = upgrades is null ? new CarPerformanceSaveData() : Json.Read<CarPerformanceSaveData>(Json.Write(upgrades));
        // Older or empty upgrades may lack these two, so they are filled in and whoever reads the
        // copy finds a container and a list.
        copy.CarPerformanceContainer ??= new SaveCarPerformanceContainer();
        copy.CarPerformanceContainer.CarSetups ??= [];
        return copy;
    }

    private static void CopyLivery(string? source, string target, Action<string, string>? copyLivery)
    {
        // Nothing to do without a source project or without a delegate; the instance keeps its
        // livery id all the same.
        if (string.IsNullOrEmpty(source) || copyLivery is null)
            return;

        try
        {
            copyLivery(source, target);
        }
        catch (Exception exception)
        {
            GameHost.Current.Log.Warning($"CustomCarInstanceImporter could not copy livery '{source}' to '{target}': {exception.Message}");
        }
    }
}
