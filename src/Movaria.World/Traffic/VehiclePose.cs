namespace Movaria.Traffic;

/// <summary>The middle of the vehicle on the road and the way it points.</summary>
public readonly record struct VehiclePose(Vector3 Position, Vector3 Heading)
{
    public Matrix4x4 Matrix => Matrix4x4.CreateWorld(Position, -Heading, Vector3.UnitY);

    public static VehiclePose Blend(VehiclePose from, VehiclePose to, float share) =>
        new(Vector3.Lerp(from.Position, to.Position, share), Vector3.Normalize(Vector3.Lerp(from.Heading, to.Heading, share)));
}
