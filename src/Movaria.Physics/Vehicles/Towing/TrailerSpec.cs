using Movaria.Physics.Vehicles.Specs;

namespace Movaria.Physics.Vehicles.Towing;

/// <summary>How a trailer rolls. Measured from an origin on the ground, below the middle of its axles.</summary>
public sealed record TrailerSpec
{
    /// <summary>With its load, in kg.</summary>
    public required float Mass { get; init; }

    /// <summary>Width, height and length of the body with its load, in m.</summary>
    public required Vector3 Size { get; init; }

    public required float FloorHeight { get; init; }

    /// <summary>From the axles forwards to the middle of the body.</summary>
    public float BodyOffset { get; init; }

    public float CenterOfMassHeight { get; init; } = 0.75f;

    public required AxleSpec Axle { get; init; }

    public int Axles { get; init; } = 1;

    public float AxleSpacing { get; init; }

    /// <summary>From the axles forwards to the coupling.</summary>
    public required float DrawbarLength { get; init; }

    public float HitchHeight { get; init; } = 0.42f;

    /// <summary>Share of the weight that rests on the coupling. Below 0.04 trailers start to snake.</summary>
    public float NoseWeight { get; init; } = 0.07f;

    /// <summary>From the axles forwards to the stand that carries the nose while no car does.</summary>
    public required float StandAt { get; init; }

    /// <summary>Degrees between car and trailer at which the two would touch.</summary>
    public float LargestAngle { get; init; } = 60;

    public bool HasBrakes { get; init; } = true;

    public Vector3 Coupling => new(0, HitchHeight, DrawbarLength);
}
