/*
 * Turns a garage entry of a normal car into a separate copy with its own id. One method builds the
 * bare record, giving it a name, a locked kit and an id. The other starts from that record and
 * passes it to the importer, with the keys under which the source's tuning, performance,
 * suspension and livery are found. Both refuse an entry that is itself a copy, or that names no
 * base car.
 */
using Movaria.Game.Cars;
using Movaria.Game.Cars.Ownership;

namespace Movaria.Game.Garage;

/// <summary>Copies a car of the catalogue, in the state that the player has given it, as a sale would do for its buyer.</summary>
public static class GarageDuplicate
{
    /// <summary>
    /// Serves both as the source noted in the record and as an ingredient of new instance ids.
    /// </summary>
    public const string GARAGE_EDITOR_DUPLICATE_SOURCE = "garage-editor-duplicate";

    /// <summary>A copy is never copied again.</summary>
    public static bool CanEditorDuplicateGarageEntry(GarageCarEntry? entry) =>
        entry is { isCustomInstance: false, instanceId: null or "", baseCarId: not (null or "") };

    /// <summary>The record of a copy alone, without looks or upgrades; null for what is never copied.</summary>
    /// <param name="selectedVariationId">The kit that the copy keeps for good.</param>
    /// <param name="instanceId">A new one if it is empty.</param>
    public static OwnedCarInstanceData? BuildDuplicateOwnedCarInstance(
        GarageCarEntry? selectedEntry,
        string? selectedVariationId,
        IEnumerable<OwnedCarInstanceData?> existingInstances,
        long acquiredAtUnixSeconds,
        string? instanceId = null
    )
    {
        // A null entry fails this check as well, so the entry and its base id can be relied on
        // below.
        if (!CanEditorDuplicateGarageEntry(selectedEntry))
            return null;

        string baseCarId = selectedEntry!.baseCarId;
        // Counts copies of the same base car, whatever their kit, and passes over null records. It
        // feeds only the display name: with two copies present the new one is called "Copy 3".
        // Identity rests on the instance id.
        int copies = existingInstances.Count(copy => copy?.baseCarId == baseCarId);
        // Blank inputs fall back in order. The kit is the selected one, else the entry's, else the
        // base car, which the check above has shown not to be empty; the name is the entry's, else
        // the base id.
        return new OwnedCarInstanceData
        {
            instanceId = CustomCarInstanceIdGenerator.FirstNonEmpty(instanceId)
                ?? CustomCarInstanceIdGenerator.NewInstanceId(GARAGE_EDITOR_DUPLICATE_SOURCE, baseCarId),
            baseCarId = baseCarId,
            lockedVariationId = CustomCarInstanceIdGenerator.FirstNonEmpty(selectedVariationId, selectedEntry.variationId, baseCarId)!,
            displayName = $"{CustomCarInstanceIdGenerator.FirstNonEmpty(selectedEntry.displayName, baseCarId)} Copy {copies + 1}",
            source = GARAGE_EDITOR_DUPLICATE_SOURCE,
            bodyKitLocked = true,
            isEditable = true,
            acquiredAt = acquiredAtUnixSeconds,
        };
    }

    /// <param name="selectedVariationId">The kit that the copy keeps for good.</param>
    public static CustomCarInstanceImportResult ImportDuplicateOwnedCarInstance(
        GarageCarEntry? selectedEntry,
        string? selectedVariationId,
        string? sourceTuningKey,
        string? sourceLiveryProjectId,
        OwnedCarInstancesData ownedInstancesData,
        CarsTuningData tuningData,
        CarsPerformanceData performanceData,
        long acquiredAtUnixSeconds,
        Action<string, string>? copyLivery = null
    )
    {
        // The copies are counted from this collection before the importer is given its owner, so
        // the new copy doesn't count itself.
        var existing = ownedInstancesData.Instances.Values;
        // No instance id is passed, so each import gets a newly generated one. A refused entry
        // ends here, before the importer is given any of the data.
        if (BuildDuplicateOwnedCarInstance(selectedEntry, selectedVariationId, existing, acquiredAtUnixSeconds) is not { } copy)
            return CustomCarInstanceImportResult.Failed("Garage duplicate source must be a normal/base garage entry.");

        // Stands for the catalogue car in the chosen kit and carries no instance id. The keys
        // taken from it say where to read the state from, not where the copy's state goes.
        var source = new SelectedCarContext { baseCarId = copy.baseCarId, variationId = copy.lockedVariationId };
        // The request says what the copy will be, with a livery project id made from its new
        // instance id; the snapshot says what it is made from. A tuning key from the caller comes
        // before the derived one, while performance and suspension always use derived keys. The
        // record's lock and edit flags are not passed on.
        return CustomCarInstanceImporter.Import(
            new CustomCarInstanceImportRequest
            {
                source = copy.source,
                requestedInstanceId = copy.instanceId,
                requestedLiveryProjectId = CustomCarInstanceIdGenerator.NewLiveryProjectId(copy.instanceId),
                acquiredAt = copy.acquiredAt,
            },
            new CustomCarInstanceSnapshot
            {
                baseCarId = copy.baseCarId,
                lockedVariationId = copy.lockedVariationId,
                displayName = copy.displayName,
                sourceTuningKey = CustomCarInstanceIdGenerator.FirstNonEmpty(sourceTuningKey, source.GetTuningKey()),
                sourcePerformanceKey = source.GetPerformanceKey(),
                sourceSuspensionKey = source.GetSuspensionKey(),
                sourceLiveryProjectId = sourceLiveryProjectId,
            },
            ownedInstancesData,
            tuningData,
            performanceData,
            copyLivery
        );
    }
}
