using Movaria.Game.City.Traffic;
using Movaria.Game.Driving;
using Movaria.Roads.Geometry;

namespace Movaria.Game.Rules.Junctions;

/// <summary>The rectangle that a car covers on the ground.</summary>
public readonly record struct CarOutline(Vector2 Middle, Vector2 Heading, float Length, float Width)
{
    private Vector2 Right => new(Heading.Y, -Heading.X);

    public static CarOutline Of(VehicleController car)
    {
        var size = car.Design.Size;
        var middle = car.Transform.ToWorld(Vector3.UnitZ * (size.NoseZ - size.Length / 2));
        return new(Ground.Flat(middle), Vector2.Normalize(Ground.Flat(car.Transform.Forward)), size.Length, size.Width);
    }

    public static CarOutline Of(TrafficBody car) =>
        new(Ground.Flat(car.Middle.Translation), Vector2.Normalize(Ground.Flat(car.Transform.Forward)), car.Vehicle.Length, car.Vehicle.Type.Width);

    /// <summary>Its way crosses the other's by more than 30°, and it has not gone by yet.</summary>
    public bool IsAboutToCross(CarOutline other) =>
        MathF.Abs(Ground.Cross(Heading, other.Heading)) > 0.5f && Vector2.Dot(other.Middle - Middle, Heading) > 0;

    /// <summary>Cars can't lie across each other, so one of the two nearest points is a corner.</summary>
    public float SquaredDistanceTo(CarOutline other) => MathF.Min(FromNearestCornerOf(other), other.FromNearestCornerOf(this));

    private float FromNearestCornerOf(CarOutline other)
    {
        float least = float.MaxValue;
        foreach (float end in (ReadOnlySpan<float>)[-0.5f, 0.5f])
        foreach (float side in (ReadOnlySpan<float>)[-0.5f, 0.5f])
        {
            var way = other.Middle + other.Heading * other.Length * end + other.Right * other.Width * side - Middle;
            var outside = Vector2.Abs(new(Vector2.Dot(way, Heading), Vector2.Dot(way, Right))) - new Vector2(Length, Width) / 2;
            least = MathF.Min(least, Vector2.Max(outside, Vector2.Zero).LengthSquared());
        }

        return least;
    }
}
