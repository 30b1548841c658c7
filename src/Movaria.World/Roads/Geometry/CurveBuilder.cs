namespace Movaria.Roads.Geometry;

public static class CurveBuilder
{
    /// <summary>A smooth path through all points; the end headings may be given so that neighbouring roads join without a kink.</summary>
    public static Curve Through(IReadOnlyList<Vector3> points, Vector3? startHeading, Vector3? endHeading)
    {
        var headings = new Vector3[points.Count];
        for (var i = 0; i < points.Count; i++)
        {
            var chord = points[Math.Min(i + 1, points.Count - 1)] - points[Math.Max(i - 1, 0)];
            headings[i] = Vector3.Normalize(chord);
        }
        headings[0] = startHeading ?? headings[0];
        headings[^1] = endHeading ?? headings[^1];

        var dense = new List<Vector3> { points[0] };
        for (var i = 0; i < points.Count - 1; i++)
        {
            var reach = Vector3.Distance(points[i], points[i + 1]);
            var steps = Math.Max(4, (int)(reach / 0.75f));
            for (var step = 1; step <= steps; step++)
                dense.Add(Hermite(points[i], headings[i] * reach, points[i + 1], headings[i + 1] * reach, (float)step / steps));
        }
        return new Curve(dense);
    }

    /// <summary>
    /// The path of a turn: leaves and arrives in the given headings, as round as a steering car drives it.
    /// The leads are the least straight stretches before and after; a widest radius keeps the path outside the kerb.
    /// </summary>
    public static Curve Turn(
        Vector3 start,
        Vector3 startHeading,
        Vector3 end,
        Vector3 endHeading,
        float leadIn = 0,
        float leadOut = 0,
        float widestRadius = float.MaxValue
    )
    {
        var angle = MathF.Abs(float.DegreesToRadians(Ground.Turn(startHeading, endHeading)));
        if (angle < 0.35f)
            leadIn = leadOut = 0;
        else if (angle < 2.8f)
        {
            // Equal distances from where the headings cross give a circle.
            var (u, v, gap) = (Ground.Flat(startHeading), Ground.Flat(endHeading), Ground.Flat(end - start));
            float cross = Ground.Cross(u, v),
                before = Ground.Cross(gap, v) / cross,
                after = Ground.Cross(u, gap) / cross;
            var tangent = MathF.Min(MathF.Min(before - leadIn, after - leadOut), widestRadius * MathF.Tan(angle / 2));
            if (tangent > 2)
                (leadIn, leadOut) = (before - tangent, after - tangent);
        }
        var (first, last) = (start, end);
        (start, end) = (start + startHeading * leadIn, end - endHeading * leadOut);
        var chord = Vector3.Distance(start, end);
        // Handle length that makes a Bézier curve follow a circle arc of this angle.
        var handle = angle < 0.05f ? chord / 3 : chord * 2 / 3 * MathF.Tan(angle / 4) / MathF.Sin(angle / 2);
        var reach = Math.Clamp(handle, chord * 0.3f, chord * 0.8f) * 3;
        const int steps = 32;
        return new Curve([
            first,
            .. Enumerable.Range(0, steps + 1).Select(i => Hermite(start, startHeading * reach, end, endHeading * reach, (float)i / steps)),
            last,
        ]);
    }

    private static Vector3 Hermite(Vector3 a, Vector3 aSpeed, Vector3 b, Vector3 bSpeed, float t)
    {
        var (t2, t3) = (t * t, t * t * t);
        return a * (2 * t3 - 3 * t2 + 1) + aSpeed * (t3 - 2 * t2 + t) + b * (-2 * t3 + 3 * t2) + bSpeed * (t3 - t2);
    }
}
