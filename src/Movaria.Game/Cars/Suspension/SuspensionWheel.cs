namespace Movaria.Game.Cars.Suspension;

/// <summary>What can be set on one wheel of a car.</summary>
public sealed class SuspensionWheel
{
    /// <summary>"FrontLeft", "FrontRight", "RearLeft" or "RearRight".</summary>
    public required string Name { get; init; }

    public bool IsFront => LocalPosition.Z > 0;

    /// <summary>Of the whole car, in kg.</summary>
    public float CarMass { get; init; }

    /// <summary>Of the hub, from the car's origin.</summary>
    public Vector3 LocalPosition { get; set; }

    /// <summary>With the spring pressed together, in N.</summary>
    public float SpringMaxForce { get; set; }

    /// <summary>At 1 m/s, in N.</summary>
    public float DamperMaxBumpForce { get; set; }

    public float DamperMaxReboundForce { get; set; }

    /// <summary>Of the free spring, in m. The body rides on it: half of what is added lifts it.</summary>
    public float SpringMaxLength { get; set; }

    /// <summary>Degrees by which the top leans outwards.</summary>
    public float Camber { get; set; }

    /// <summary>Against what its tyre gives: 1 is as delivered.</summary>
    public float ForwardGrip { get; set; } = 1;

    public float SideGrip { get; set; } = 1;
}
