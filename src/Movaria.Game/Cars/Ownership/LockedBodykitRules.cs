using static Movaria.Game.Cars.Ownership.CustomCarInstanceIdGenerator;

namespace Movaria.Game.Cars.Ownership;

/// <summary>A custom copy that came with a locked body kit keeps it for good.</summary>
public static class LockedBodykitRules
{
    public static bool IsLockedBodyKitReadOnly(SelectedCarContext? selectedContext) =>
        selectedContext is { isCustomInstance: true, bodyKitLocked: true, variationId.Length: > 0 }
        && selectedContext.variationId != selectedContext.baseCarId;

    public static bool CanSwitchBodyKit(SelectedCarContext? selectedContext) => !IsLockedBodyKitReadOnly(selectedContext);

    public static bool CanSwitchToStock(SelectedCarContext? selectedContext) => !IsLockedBodyKitReadOnly(selectedContext);

    public static bool CanBuyBodyKit(SelectedCarContext? selectedContext) => !IsLockedBodyKitReadOnly(selectedContext);

    public static bool CanOpenBodyKitCustomizationCategory(SelectedCarContext? selectedContext) =>
        selectedContext is not { isCustomInstance: true, bodyKitLocked: true };

    public static string ResolveLockedVariationId(SelectedCarContext? selectedContext, string? fallbackBaseCarId) =>
        FirstNonEmpty(selectedContext?.variationId, selectedContext?.baseCarId, fallbackBaseCarId) ?? "";

    /// <summary>What the list of kits shows: the stock car and all kits, or only the locked one.</summary>
    public static IReadOnlyList<string> ResolveVisibleBodyKitIds(
        SelectedCarContext? selectedContext,
        string baseCarId,
        IEnumerable<string> bodyKitIds
    ) =>
        IsLockedBodyKitReadOnly(selectedContext)
            ? [ResolveLockedVariationId(selectedContext, baseCarId)]
            : [.. bodyKitIds.Prepend(baseCarId).Where(id => !string.IsNullOrEmpty(id))];
}
