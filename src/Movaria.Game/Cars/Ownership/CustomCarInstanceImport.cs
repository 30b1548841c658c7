namespace Movaria.Game.Cars.Ownership;

/// <summary>How a car is taken in, and under which ids.</summary>
public sealed class CustomCarInstanceImportRequest
{
    public string? source = CustomCarInstanceImporter.DefaultSource;
    public string? requestedInstanceId;
    public string? requestedLiveryProjectId;

    /// <summary>Unix seconds.</summary>
    public long acquiredAt;

    /// <summary>Empty for any.</summary>
    public string[]? validBaseCarIds;

    public string[]? validVariationIds;
}

/// <summary>A car as somebody hands it over: what it is, and under which keys its saves are found.</summary>
public sealed class CustomCarInstanceSnapshot
{
    public int schemaVersion = 1;
    public string? baseCarId;
    public string? lockedVariationId;
    public string? displayName;
    public string? sourceTuningKey;
    public string? sourcePerformanceKey;
    public string? sourceSuspensionKey;
    public string? sourceLiveryProjectId;
}

public sealed class CustomCarInstanceImportResult
{
    private CustomCarInstanceImportResult(string? error, OwnedCarInstanceData? instanceData) =>
        (this.error, this.instanceData) = (error, instanceData);

    public bool success => instanceData is not null;

    public string? error { get; }

    public OwnedCarInstanceData? instanceData { get; }

    public static CustomCarInstanceImportResult Failed(string error) => new(error, null);

    public static CustomCarInstanceImportResult Succeeded(OwnedCarInstanceData instanceData) => new(null, instanceData);
}
