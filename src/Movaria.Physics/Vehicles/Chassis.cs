using Movaria.Physics.Bodies;
using Movaria.Physics.Vehicles.Specs;

namespace Movaria.Physics.Vehicles;

/// <summary>The body that a car crashes with.</summary>
internal static class Chassis
{
    public static BodyDefinition Define(ChassisSpec chassis, IReadOnlyList<ColliderShape> colliders, in Pose pose, int layer)
    {
        Vector3 squared = chassis.Size * chassis.Size;
        return new BodyDefinition
        {
            Colliders = colliders,
            Layer = layer,
            Pose = pose,
            Mass = chassis.Mass,
            CenterOfMass = new Vector3(0, chassis.CenterOfMassHeight, chassis.Wheelbase * (chassis.FrontWeight - 0.5f)),
            // A little less than that of a solid box of its size.
            Inertia = chassis.Mass / 12 * new Vector3(squared.Y + squared.Z, squared.X + squared.Z, squared.X + squared.Y) * 0.92f,
            Friction = 0.35f,
        };
    }

    /// <summary>For traffic, with upright ends: a car that rams a sloping tail would drive in under it.</summary>
    public static IReadOnlyList<ColliderShape> Box(ChassisSpec chassis)
    {
        float bottom = MathF.Min(chassis.GroundClearance, 0.2f),
            top = chassis.Size.Y * 0.9f;
        var size = new Vector3(chassis.Size.X * 0.96f, top - bottom, chassis.Size.Z * 0.98f + chassis.BehindBody);
        return [new BoxCollider(size) { Offset = new Vector3(0, (top + bottom) / 2, chassis.BodyOffset - chassis.BehindBody / 2) }];
    }

    /// <summary>With raised ends, so that ramps and kerbs meet wheels and not bumpers.</summary>
    public static IReadOnlyList<ColliderShape> Hull(ChassisSpec chassis)
    {
        float half = chassis.Size.X / 2,
            front = chassis.Size.Z / 2 + chassis.BodyOffset,
            back = -chassis.Size.Z / 2 + chassis.BodyOffset;
        float bottom = chassis.GroundClearance,
            top = chassis.Size.Y;
        bool isTall = chassis.Size.Y > 2.2f;
        float waist = isTall ? top : MathF.Max(bottom + 0.35f, top * 0.62f);
        float overhang = chassis.Size.Z * 0.16f,
            lift = MathF.Min(0.2f, (waist - bottom) * 0.4f);
        float axle = chassis.Wheelbase / 2; // between the axles the floor is low, beyond them it rises

        float belt = isTall ? bottom + 0.3f : (bottom + waist) / 2; // widest here: where barriers touch
        Vector3[] body =
        [
            .. Row(half * 0.92f, bottom, axle * 0.9f),
            .. Row(half * 0.92f, bottom, MathF.Max(-axle * 0.9f, back)),
            .. Row(half * 0.88f, bottom + lift, front),
            .. Row(half * 0.88f, bottom + lift, back),
            .. Row(half, belt, front - overhang / 2),
            .. Row(half, belt, back + overhang / 2),
            .. Row(half * (isTall ? 0.99f : 0.9f), waist, front - overhang / 3),
            .. Row(half * (isTall ? 0.99f : 0.9f), waist, back),
        ];
        if (isTall && back > -axle)
            return [new ConvexCollider(body), Frame(half, bottom + 0.1f, back, -axle - 0.9f)];
        if (isTall)
            return [new ConvexCollider(body)];

        Vector3[] cabin =
        [
            .. Row(half * 0.85f, waist - 0.05f, chassis.Size.Z * 0.2f),
            .. Row(half * 0.85f, waist - 0.05f, back * 0.95f),
            .. Row(half * 0.65f, top, chassis.Size.Z * 0.04f),
            .. Row(half * 0.65f, top, back * 0.6f),
        ];
        return [new ConvexCollider(body), new ConvexCollider(cabin)];
    }

    /// <summary>What a lorry has behind its cab. A semi-trailer must get over it.</summary>
    private static BoxCollider Frame(float half, float bottom, float front, float back)
    {
        const float Top = 1.05f;
        return new BoxCollider(new Vector3(half * 1.8f, Top - bottom, front - back))
        {
            Offset = new Vector3(0, (Top + bottom) / 2, (front + back) / 2),
        };
    }

    private static Vector3[] Row(float x, float y, float z) => [new(-x, y, z), new(x, y, z)];
}
