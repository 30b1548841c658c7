using Movaria.Roads.Network;

namespace Movaria.City.Plan;

/// <summary>One end of a road as seen from its junction.</summary>
public sealed class Mouth(RoadShape road, Arm arm, Vector3 centre)
{
    public RoadShape Road { get; } = road;
    public Arm Arm { get; } = arm;

    /// <summary>Distances from the axis to the kerbs, looking away from the junction.</summary>
    public float Left => Arm.Leaves ? Road.Section.KerbLeft : Road.Section.KerbRight;
    public float Right => Arm.Leaves ? Road.Section.KerbRight : Road.Section.KerbLeft;
    public float Angle { get; } =
        MathF.Atan2(
            arm.Leaves ? road.Axis.At(0).Z - centre.Z : road.Axis.At(road.Length).Z - centre.Z,
            arm.Leaves ? road.Axis.At(0).X - centre.X : road.Axis.At(road.Length).X - centre.X
        );

    /// <summary>A place seen from the stop line: away from the junction, or into it below zero; positive is to the right.</summary>
    public Vector3 Place(float distance, float right) => Arm.Leaves ? Road.Place(distance, right) : Road.Place(Road.Length - distance, -right);

    /// <summary>Heading away from the junction.</summary>
    public Vector2 Out(float distance) => Arm.Leaves ? Road.Direction(distance) : -Road.Direction(Road.Length - distance);
}
