namespace Movaria.Roads.Geometry;

/// <summary>Helpers for the ground plane: X to the right, Z up on the map.</summary>
public static class Ground
{
    public static Vector2 Flat(Vector3 point) => new(point.X, point.Z);

    public static Vector3 Up(Vector2 point, float height = 0) => new(point.X, height, point.Y);

    /// <summary>The horizontal direction to the right of a heading.</summary>
    public static Vector3 Right(Vector3 heading)
    {
        var right = new Vector3(heading.Z, 0, -heading.X);
        return right / MathF.Max(right.Length(), 1e-6f);
    }

    /// <summary>Positive when <paramref name="b"/> turns left from <paramref name="a"/> on the map.</summary>
    public static float Cross(Vector2 a, Vector2 b) => a.X * b.Y - a.Y * b.X;

    /// <summary>Angle in degrees from one heading to another: left positive, right negative.</summary>
    public static float Turn(Vector3 from, Vector3 to)
    {
        var (a, b) = (Flat(from), Flat(to));
        return float.RadiansToDegrees(MathF.Atan2(Cross(a, b), Vector2.Dot(a, b)));
    }
}
