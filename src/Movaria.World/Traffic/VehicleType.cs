namespace Movaria.Traffic;

/// <summary>Measures and abilities shared by all vehicles of one kind. Metres and seconds.</summary>
public sealed record VehicleType
{
    public required string Name { get; init; }
    public required float Length { get; init; }
    public float Width { get; init; } = 1.85f;
    public required float Wheelbase { get; init; }
    public required float FrontOverhang { get; init; }

    /// <summary>Those that it bends between: a tram has several.</summary>
    public int Cars { get; init; } = 1;

    public float CarLength => Length / Cars;

    /// <summary>A tram that lets people on and off on its way.</summary>
    public bool StopsForPassengers { get; init; }
    public float TopSpeed { get; init; } = 50;
    public float Acceleration { get; init; } = 1.9f;

    /// <summary>Braking that feels comfortable; in danger a driver brakes harder.</summary>
    public float Braking { get; init; } = 2.4f;

    /// <summary>Too long for alleys and sharp corners.</summary>
    public bool NeedsRoom => Length > 7;

    /// <summary>Share of the traffic, relative to the other types.</summary>
    public float Share { get; init; } = 1;

    public static readonly IReadOnlyList<VehicleType> Common =
    [
        new()
        {
            Name = "hatchback",
            Length = 4.1f,
            Wheelbase = 2.6f,
            FrontOverhang = 0.8f,
            Share = 40,
        },
        new()
        {
            Name = "saloon",
            Length = 4.7f,
            Wheelbase = 2.8f,
            FrontOverhang = 0.9f,
            Acceleration = 2.1f,
            Share = 30,
        },
        new()
        {
            Name = "van",
            Length = 5.6f,
            Width = 2,
            Wheelbase = 3.5f,
            FrontOverhang = 0.95f,
            Acceleration = 1.5f,
            Share = 14,
        },
        new()
        {
            Name = "truck",
            Length = 8.6f,
            Width = 2.4f,
            Wheelbase = 4.8f,
            FrontOverhang = 1.35f,
            TopSpeed = 23,
            Acceleration = 1.0f,
            Braking = 2,
            Share = 8,
        },
        new()
        {
            Name = "bus",
            Length = 11.8f,
            Width = 2.5f,
            Wheelbase = 5.9f,
            FrontOverhang = 2.7f,
            TopSpeed = 23,
            Acceleration = 1.1f,
            Braking = 1.8f,
            Share = 5,
        },
    ];
}
