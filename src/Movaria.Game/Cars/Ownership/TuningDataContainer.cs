namespace Movaria.Game.Cars.Ownership;

/// <summary>A ready-made look of one car, as content brings it.</summary>
public sealed record TuningDataContainer
{
    public required string CarId { get; init; }

    /// <summary>The variation of the car that has the kit; empty for none.</summary>
    public string BodyKitId { get; init; } = "";

    public required TuningData TuningData { get; init; }
}
