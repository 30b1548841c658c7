using Movaria.Game.Cars.Ownership;

namespace Movaria.Game.Cars;

/// <summary>A car that a level lends the player, with looks and power of its own.</summary>
public sealed record TestDriveCarData
{
    public required string CarId { get; init; }

    public required float CarHorsePower { get; init; }

    /// <summary>Null for the factory's.</summary>
    public CarPartCollection? CarVisuals { get; init; }

    /// <summary>Null for the factory's.</summary>
    public CarPaintData? CarColors { get; init; }
}
