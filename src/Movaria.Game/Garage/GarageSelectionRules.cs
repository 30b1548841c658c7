using Movaria.Game.Cars;
using Movaria.Game.Cars.Ownership;

namespace Movaria.Game.Garage;

/// <summary>Whether the car on the stand is the player's selected one, and so whose saves it may touch.</summary>
public static class GarageSelectionRules
{
    /// <param name="variationId">The car or body kit on the stand.</param>
    public static bool ContextMatchesActiveCar(SelectedCarContext selected, string variationId) =>
        selected.baseCarId == CarsManager.GetCarIdFromBodyKit(variationId) || selected.variationId == variationId;

    public static bool SelectionKeyMatchesCustomContext(SelectedCarContext selected, string selectionKey) =>
        selected.isCustomInstance && selectionKey == CustomCarInstanceIdGenerator.FirstNonEmpty(selected.instanceId, selected.variationId);

    /// <summary>Not on a car that is only looked at, nor on a custom copy that is shown under another key.</summary>
    public static bool ShouldAllowPersistentVisualSaves(
        SelectedCarContext selected,
        string variationId,
        string selectionKey,
        Func<string, bool> hasBaseCar
    ) =>
        selected.isCustomInstance && ContextMatchesActiveCar(selected, variationId)
            ? SelectionKeyMatchesCustomContext(selected, selectionKey)
            : hasBaseCar(CarsManager.GetCarIdFromBodyKit(variationId));

    public static bool ShouldAttachSelectedContext(
        SelectedCarContext selected,
        string variationId,
        string selectionKey,
        Func<string, bool> hasBaseCar
    ) =>
        ContextMatchesActiveCar(selected, variationId)
        && ShouldAllowPersistentVisualSaves(selected, variationId, selectionKey, hasBaseCar)
        && (selected.isCustomInstance || selected.variationId == variationId || selected.variationId == selected.baseCarId);
}
