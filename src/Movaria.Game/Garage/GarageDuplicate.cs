using Movaria.Game.Cars;
using Movaria.Game.Cars.Ownership;

namespace Movaria.Game.Garage;

/// <summary>Copies a car of the catalogue, in the state that the player has given it, as a sale would do for its buyer.</summary>
public static class GarageDuplicate
{
    public const string GARAGE_EDITOR_DUPLICATE_SOURCE = "garage-editor-duplicate";

    /// <summary>A copy is never copied again.</summary>
    public static bool CanEditorDuplicateGarageEntry(GarageCarEntry? entry) =>
        entry is { isCustomInstance: false, instanceId: null or "", baseCarId: not (null or "") };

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
        if (!CanEditorDuplicateGarageEntry(selectedEntry))
            return CustomCarInstanceImportResult.Failed("Garage duplicate source must be a normal/base garage entry.");

        string baseCarId = selectedEntry!.baseCarId,
            locked = CustomCarInstanceIdGenerator.FirstNonEmpty(selectedVariationId, selectedEntry.variationId, baseCarId)!,
            instanceId = CustomCarInstanceIdGenerator.NewInstanceId(GARAGE_EDITOR_DUPLICATE_SOURCE, baseCarId);
        int copies = ownedInstancesData.Instances.Values.Count(copy => copy?.baseCarId == baseCarId);
        return CustomCarInstanceImporter.Import(
            new CustomCarInstanceImportRequest
            {
                source = GARAGE_EDITOR_DUPLICATE_SOURCE,
                requestedInstanceId = instanceId,
                requestedLiveryProjectId = CustomCarInstanceIdGenerator.NewLiveryProjectId(instanceId),
                acquiredAt = acquiredAtUnixSeconds,
            },
            new CustomCarInstanceSnapshot
            {
                baseCarId = baseCarId,
                lockedVariationId = locked,
                displayName = $"{CustomCarInstanceIdGenerator.FirstNonEmpty(selectedEntry.displayName, baseCarId)} Copy {copies + 1}",
                sourceTuningKey = CustomCarInstanceIdGenerator.FirstNonEmpty(sourceTuningKey, $"{baseCarId}-current"),
                sourcePerformanceKey = baseCarId,
                sourceSuspensionKey = locked,
                sourceLiveryProjectId = sourceLiveryProjectId,
            },
            ownedInstancesData,
            tuningData,
            performanceData,
            copyLivery
        );
    }
}
