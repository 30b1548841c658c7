using Movaria.Physics.Vehicles.Specs;

namespace Movaria.Physics.Vehicles.Towing;

/// <summary>A trailer with one axle, measured from the ground below that axle.</summary>
public sealed record TrailerSpec
{
    public required string Name { get; init; }
    public required float Mass { get; init; }

    /// <summary>Width, height and length of the body in m.</summary>
    public required Vector3 Size { get; init; }
    public required AxleSpec Axle { get; init; }
    public float FloorHeight { get; init; } = 0.42f;
    public float CenterOfMassHeight { get; init; } = 0.75f;

    /// <summary>From the axle forwards to the ball.</summary>
    public required float DrawbarLength { get; init; }
    public float HitchHeight { get; init; } = 0.42f;

    /// <summary>Share of the weight that rests on the ball. Below 0.04 trailers start to snake.</summary>
    public float NoseWeight { get; init; } = 0.07f;
    public bool HasBrakes { get; init; } = true;

    public static readonly TrailerSpec Caravan = new()
    {
        Name = "Caravan",
        Mass = 1250,
        Size = new Vector3(2.3f, 2.1f, 5.2f),
        DrawbarLength = 3.9f,
        CenterOfMassHeight = 0.85f,
        Axle = new AxleSpec
        {
            Track = 2.0f,
            Tyre = new TyreSpec(0.32f, 0.195f) { Grip = 1.0f },
            RideFrequency = 1.5f,
            Damping = 0.35f,
            AntiRoll = 25000,
        },
    };

    public static readonly TrailerSpec Box = new()
    {
        Name = "Box trailer",
        Mass = 650,
        Size = new Vector3(1.5f, 1.1f, 2.6f),
        DrawbarLength = 2.5f,
        CenterOfMassHeight = 0.65f,
        HasBrakes = false,
        Axle = new AxleSpec
        {
            Track = 1.5f,
            Tyre = new TyreSpec(0.29f, 0.165f),
            RideFrequency = 1.8f,
            Damping = 0.3f,
            AntiRoll = 8000,
        },
    };
}
