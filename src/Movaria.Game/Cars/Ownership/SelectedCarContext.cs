using static Movaria.Game.Cars.Ownership.CustomCarInstanceIdGenerator;

namespace Movaria.Game.Cars.Ownership;

/// <summary>The keys under which the saves of one car are kept. They are null only if it isn't known which car it is.</summary>
public interface ICarSaveKeys
{
    /// <summary>Of its looks.</summary>
    string? GetTuningKey();

    string? GetPerformanceKey();

    string? GetSuspensionKey();

    string? GetLiveryProjectId();

    string? GetFactoryVariationKey();

    /// <summary>The key under which the inventory lists the parts that were bought for it.</summary>
    string? GetPartsKey();
}

/// <summary>Which car is in play: one of the catalogue, or a custom copy that keeps all its saves under its own id.</summary>
public sealed record SelectedCarContext : ICarSaveKeys
{
    public string? baseCarId;
    public string? variationId;
    public string? instanceId;
    public string? tuningKey;
    public string? performanceKey;
    public string? suspensionKey;
    public string? liveryProjectId;
    public bool isCustomInstance;
    public bool bodyKitLocked;

    public string? GetTuningKey() =>
        isCustomInstance ? FirstNonEmpty(instanceId, tuningKey)
        : string.IsNullOrEmpty(baseCarId) ? null
        : $"{baseCarId}-current";

    public string? GetPerformanceKey() => FirstNonEmpty(isCustomInstance ? instanceId : baseCarId, performanceKey);

    public string? GetSuspensionKey() =>
        isCustomInstance ? FirstNonEmpty(instanceId, suspensionKey) : FirstNonEmpty(variationId, suspensionKey, baseCarId);

    public string? GetLiveryProjectId() => FirstNonEmpty(liveryProjectId, isCustomInstance ? instanceId : baseCarId);

    public string? GetFactoryVariationKey() => FirstNonEmpty(variationId, baseCarId);

    public string? GetPartsKey() => FirstNonEmpty(isCustomInstance ? instanceId : baseCarId);

    /// <summary>A copy whose key fields hold the keys in force.</summary>
    public SelectedCarContext WithKeys() =>
        this with
        {
            tuningKey = GetTuningKey(),
            performanceKey = GetPerformanceKey(),
            suspensionKey = GetSuspensionKey(),
            liveryProjectId = GetLiveryProjectId(),
        };
}
