using Jitter2.Collision.Shapes;

namespace Movaria.Physics.Bodies;

/// <summary>A convex collision shape, placed relative to the origin of its scene object.</summary>
public abstract record ColliderShape
{
    public Vector3 Offset { get; init; }
    public Quaternion Rotation { get; init; } = Quaternion.Identity;

    private protected abstract RigidBodyShape CreateCentred();

    /// <param name="origin">Where the shape's frame is measured from: the centre of mass for bodies.</param>
    internal RigidBodyShape Create(Vector3 origin)
    {
        RigidBodyShape shape = CreateCentred();
        Vector3 translation = Offset - origin;
        return translation == Vector3.Zero && Rotation.IsIdentity
            ? shape
            : new TransformedShape(shape, translation.ToJitter(), Rotation.ToJitterMatrix());
    }

    /// <summary>The shape at a fixed place in the world, attached to no body (used by triggers and overlap tests).</summary>
    internal TransformedShape CreateInWorld(in Pose pose) =>
        new(CreateCentred(), pose.ToWorld(Offset).ToJitter(), (pose.Rotation * Rotation).ToJitterMatrix());
}

public sealed record BoxCollider(Vector3 Size) : ColliderShape
{
    private protected override RigidBodyShape CreateCentred() => new BoxShape(Size.X, Size.Y, Size.Z);
}

public sealed record SphereCollider(float Radius) : ColliderShape
{
    private protected override RigidBodyShape CreateCentred() => new SphereShape(Radius);
}

/// <summary>The convex hull of a few points (keep it under about 32: every test visits them all).</summary>
public sealed record ConvexCollider(IReadOnlyList<Vector3> Points) : ColliderShape
{
    private protected override RigidBodyShape CreateCentred() => new PointCloudShape(Points.Select(p => p.ToJitter()));
}
