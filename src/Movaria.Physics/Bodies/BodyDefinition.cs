namespace Movaria.Physics.Bodies;

public enum BodyMotion
{
    Static,
    Kinematic,
    Dynamic,
}

public sealed record BodyDefinition
{
    public BodyMotion Motion { get; init; } = BodyMotion.Dynamic;
    public int Layer { get; init; }
    public Pose Pose { get; init; } = Pose.Origin;
    public required IReadOnlyList<ColliderShape> Colliders { get; init; }
    public float Mass { get; init; } = 1;

    /// <summary>Centre of mass relative to the object's origin; worked out from the colliders when null.</summary>
    public Vector3? CenterOfMass { get; init; }

    /// <summary>Principal moments of inertia in kg m²; worked out from the colliders when null.</summary>
    public Vector3? Inertia { get; init; }

    public float Friction { get; init; } = 0.5f;
    public object? Owner { get; init; }
}
