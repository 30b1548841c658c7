namespace Movaria.Game.Cars.Ownership;

/// <summary>One row of the garage's list: a car of the catalogue or a custom copy.</summary>
public sealed class GarageCarEntry
{
    /// <summary>The id of the car, or of the copy.</summary>
    public required string entryId;

    public required string baseCarId;
    public string? instanceId;
    public string? variationId;
    public bool isCustomInstance;
    public bool isOwned;
    public bool isEditable;
    public bool bodyKitLocked;
    public required string displayName;
}
