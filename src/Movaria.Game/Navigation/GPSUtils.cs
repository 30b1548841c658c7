namespace Movaria.Game.Navigation;

/// <summary>The geometry of maps and routes.</summary>
public static class GPSUtils
{
    /// <summary>The land that a map's picture shows, in metres.</summary>
    public readonly record struct MapLimits(float minX, float maxX, float minZ, float maxZ)
    {
        public Vector2 Centre => new((minX + maxX) / 2, (minZ + maxZ) / 2);

        public Vector2 Size => new(maxX - minX, maxZ - minZ);
    }

    /// <summary>The first of the nearest; -1 for an empty list.</summary>
    public static int FindClosestPointIndex(Vector3 target, List<Vector3> points)
    {
        int closest = -1;
        float least = float.PositiveInfinity;
        for (int i = 0; i < points.Count; i++)
        {
            float squared = Vector3.DistanceSquared(target, points[i]);
            if (squared < least)
                (closest, least) = (i, squared);
        }

        return closest;
    }

    /// <summary>Seen from above.</summary>
    public static float FindDistanceToSegment(Vector3 pt, Vector3 p1, Vector3 p2) => Project(pt, p1, p2).Distance;

    /// <summary>The place on a segment that is nearest, seen from above: its metres from the first end, and how far away it is.</summary>
    /// <param name="roomBehind">The segment goes on for so many metres behind its second end.</param>
    public static (float Along, float Distance) Project(Vector3 pt, Vector3 p1, Vector3 p2, float roomBehind = 0)
    {
        Vector2 way = new(p2.X - p1.X, p2.Z - p1.Z),
            offset = new(pt.X - p1.X, pt.Z - p1.Z);
        float length = way.Length();
        if (length == 0)
            return (0, offset.Length());

        way /= length;
        float along = Math.Clamp(Vector2.Dot(offset, way), 0, length + roomBehind);
        return (along, Vector2.Distance(offset, way * along));
    }

    /// <summary>What is left of a line once all before a point has been driven.</summary>
    public static Vector2[] RemoveElementsUntilIndex(Vector2[] points, int index)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(index);
        ArgumentOutOfRangeException.ThrowIfGreaterThanOrEqual(index, points.Length);
        return points[index..];
    }
}
