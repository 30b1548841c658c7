namespace Movaria.Game.Lessons.Route;

/// <summary>A place on a lane that a route leads through.</summary>
public sealed class PathPoint : Component;

/// <summary>A lesson's route as a handful of points in driving order; the road between them is searched.</summary>
public sealed class PathPointList : Component
{
    public required PathPoint[] PathPoints { get; init; }

    public int PointCount => PathPoints.Length;

    public Vector3 GetPointPosition(int index) => (uint)index < PointCount ? PathPoints[index].Transform.Position : Vector3.Zero;

    /// <summary>-1 for a point of another route.</summary>
    public int GetPointIndex(PathPoint point) => Array.IndexOf(PathPoints, point);
}
