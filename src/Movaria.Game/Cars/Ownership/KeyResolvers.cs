using static Movaria.Game.Cars.Ownership.CustomCarInstanceIdGenerator;

namespace Movaria.Game.Cars.Ownership;

// Under which key a save of a car is kept: that of its context, or else the asker's own id.

public static class LiveryProjectIdResolver
{
    public static string? Resolve(string? fallbackProjectId, ICarSaveKeys? context) =>
        FirstNonEmpty(context?.GetLiveryProjectId(), fallbackProjectId);

    public static string? Resolve(string? fallbackProjectId, bool allowPersistentVisualSaves = true) =>
        allowPersistentVisualSaves ? fallbackProjectId : null;
}

public static class CarPartsKeyResolver
{
    public static string? Resolve(string? fallbackCarId, ICarSaveKeys? context = null) => FirstNonEmpty(context?.GetPartsKey(), fallbackCarId);
}

public static class PerformancePersistenceKeyResolver
{
    public static string? Resolve(string? fallbackCarId, ICarSaveKeys? context = null) => FirstNonEmpty(context?.GetPerformanceKey(), fallbackCarId);
}

public static class SuspensionPersistenceKeyResolver
{
    public static string? Resolve(string? fallbackVariationId, ICarSaveKeys? context = null) =>
        FirstNonEmpty(context?.GetSuspensionKey(), fallbackVariationId);
}

public static class VisualTuningPersistenceKeyResolver
{
    /// <summary>The preset id of a catalogue car, whatever kit it wears.</summary>
    public static string PresetIdOf(string baseCarId) => baseCarId + "-current";

    /// <summary>The preset id of any of the player's cars.</summary>
    public static string PresetIdOf(SelectedCarContext car) => Resolve(PresetIdOf(car.baseCarId ?? ""), car)!;

    public static string? Resolve(string? fallbackTuningPresetId, ICarSaveKeys? context) =>
        FirstNonEmpty(context?.GetTuningKey(), fallbackTuningPresetId);

    public static string? Resolve(string? fallbackTuningPresetId, bool allowPersistentVisualSaves = true) =>
        allowPersistentVisualSaves ? fallbackTuningPresetId : null;
}
