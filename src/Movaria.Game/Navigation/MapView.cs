using SkiaSharp;

namespace Movaria.Game.Navigation;

/// <summary>How a piece of the land lies on a map.</summary>
/// <param name="Pivot">Where in the area <paramref name="Centre"/> is shown.</param>
/// <param name="Centre">World x and z.</param>
/// <param name="Scale">Units a metre.</param>
/// <param name="Heading">Degrees; this direction points up.</param>
public readonly record struct MapView(SKRect Area, SKPoint Pivot, Vector2 Centre, float Scale, float Heading = 0)
{
    public SKPoint Show(Vector3 world)
    {
        var (sin, cos) = MathF.SinCos(float.DegreesToRadians(Heading));
        float east = (world.X - Centre.X) * Scale,
            north = (world.Z - Centre.Y) * Scale;
        return new SKPoint(Pivot.X + east * cos - north * sin, Pivot.Y - east * sin - north * cos);
    }

    /// <summary>World x and z of a point on a map that has north up.</summary>
    public Vector2 PlaceAt(SKPoint point) => Centre + new Vector2(point.X - Pivot.X, Pivot.Y - point.Y) / Scale;
}
