/*
 * Builds the rows of the garage's list and narrows them by filter. BuildEntries turns catalogue
 * ids and custom copies into the same kind of row, and FilterEntries then keeps those that
 * ShouldIncludeEntry accepts. Ownership, names and categories come in as delegates, so the code
 * here needs no manager.
 */
namespace Movaria.Game.Cars.Ownership;

public static class GarageCarEntryProvider
{
    /// <summary>The cars of the catalogue, then the custom copies.</summary>
    public static List<GarageCarEntry> BuildEntries(
        IEnumerable<string>? baseCarIds,
        IEnumerable<OwnedCarInstanceData>? customInstances,
        Func<string, bool>? ownsBaseCar = null,
        Func<string, string?>? getBaseDisplayName = null
    )
    {
        // A null list counts as empty. Without the delegates a car is shown as not owned and under
        // its id.
        var cars = (baseCarIds ?? [])
            .Where(id => !string.IsNullOrEmpty(id))
            .Select(id => new GarageCarEntry
            {
                entryId = id,
                baseCarId = id,
                isOwned = ownsBaseCar?.Invoke(id) ?? false,
                displayName = getBaseDisplayName?.Invoke(id) ?? id,
            });
        // The pattern also drops null copies and those without an instance id or base car, which
        // could not be told apart or looked up.
        var copies = (customInstances ?? [])
            .Where(instance => instance is { instanceId.Length: > 0, baseCarId.Length: > 0 })
            .Select(instance => EntryOf(instance, getBaseDisplayName?.Invoke(instance.baseCarId)));
        // Both queries are lazy and run only here, so the delegates are called before the method
        // returns.
        return [.. cars, .. copies];
    }

    public static List<GarageCarEntry> FilterEntries(
        IEnumerable<GarageCarEntry>? entries,
        CarFilterType filterType,
        Func<string, CarFilterType>? getBaseFilterType = null
    ) => [.. (entries ?? []).Where(entry => ShouldIncludeEntry(entry, filterType, getBaseFilterType))];

    /// <summary>
    /// Copies are sorted by their base car: the copy of a sedan passes Sedan as well as Custom and
    /// Owned. Without the delegate the comparison is with null, so a filter by category lets
    /// nothing through.
    /// </summary>
    public static bool ShouldIncludeEntry(GarageCarEntry entry, CarFilterType filterType, Func<string, CarFilterType>? getBaseFilterType = null) =>
        filterType switch
        {
            CarFilterType.All => true,
            CarFilterType.Custom => entry.isCustomInstance,
            CarFilterType.Owned => entry.isOwned,
            _ => getBaseFilterType?.Invoke(entry.baseCarId) == filterType,
        };

    /// <summary>
    /// A copy is owned by definition, so the ownership delegate is not asked. Its own name wins if
    /// it differs from the base car's id; otherwise the model's display name is used, and the id as
    /// a last resort.
    /// </summary>
    private static GarageCarEntry EntryOf(OwnedCarInstanceData instance, string? baseDisplayName) =>
        new()
        {
            entryId = instance.instanceId,
            baseCarId = instance.baseCarId,
            instanceId = instance.instanceId,
            variationId = instance.lockedVariationId,
            isCustomInstance = true,
            isOwned = true,
            isEditable = instance.isEditable,
            bodyKitLocked = instance.bodyKitLocked,
            // A copy that nobody has named carries the id of its model.
            displayName =
                instance.displayName.Length > 0 && instance.displayName != instance.baseCarId
                    ? instance.displayName
                    : baseDisplayName ?? instance.baseCarId,
        };
}
