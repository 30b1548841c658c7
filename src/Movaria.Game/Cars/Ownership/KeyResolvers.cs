using static Movaria.Game.Cars.Ownership.CustomCarInstanceIdGenerator;

namespace Movaria.Game.Cars.Ownership;

// Under which key a save of a car is kept: the key that the car's context names or, where there is none, the asker's own id. Who
// has no id of his own asks the context itself.

public static class PerformancePersistenceKeyResolver
{
    public static string? Resolve(string? fallbackCarId) => fallbackCarId;

    public static string? Resolve(string? fallbackCarId, ICarSaveKeys? context) => FirstNonEmpty(context?.GetPerformanceKey(), fallbackCarId);
}

public static class SuspensionPersistenceKeyResolver
{
    public static string? Resolve(string? fallbackVariationId) => fallbackVariationId;

    public static string? Resolve(string? fallbackVariationId, ICarSaveKeys? context) =>
        FirstNonEmpty(context?.GetSuspensionKey(), fallbackVariationId);
}

public static class VisualTuningPersistenceKeyResolver
{
    public static string? Resolve(string? fallbackTuningPresetId, bool allowPersistentVisualSaves = true) =>
        allowPersistentVisualSaves ? fallbackTuningPresetId : null;

    public static string? Resolve(string? fallbackTuningPresetId, ICarSaveKeys? context) =>
        FirstNonEmpty(context?.GetTuningKey(), fallbackTuningPresetId);
}

public static class LiveryProjectIdResolver
{
    public static string? Resolve(string? fallbackProjectId, bool allowPersistentVisualSaves = true) =>
        allowPersistentVisualSaves ? fallbackProjectId : null;

    public static string? Resolve(string? fallbackProjectId, ICarSaveKeys? context) =>
        FirstNonEmpty(context?.GetLiveryProjectId(), fallbackProjectId);
}
