/*
 * Geometry that the block builders share: area, centre, containment, distance, simplifying,
 * insetting and triangulating. Outlines are closed implicitly, the last point joining the first.
 * Contains and the distances work for either winding, but Inset and Triangulate need anticlockwise
 * input, for which Area is positive. Methods that return a list build a new one and leave their
 * input unchanged.
 */
using System.Runtime.CompilerServices;
using static Movaria.Roads.Geometry.Ground;

namespace Movaria.City.Blocks;

/// <summary>Plane geometry on ground outlines (X, Z), anticlockwise seen from above.</summary>
public static class Polygon
{
    /// <summary>
    /// Half the sum of the cross products of neighbouring points. The square (0,0), (2,0), (2,2),
    /// (0,2) gives 8 / 2 = 4, and -4 the other way round.
    /// </summary>
    public static float Area(IReadOnlyList<Vector2> p)
    {
        var sum = 0f;
        for (var i = 0; i < p.Count; i++)
            sum += Cross(p[i], p[(i + 1) % p.Count]);
        return sum / 2;
    }

    public static Vector2 Centre(IReadOnlyList<Vector2> p)
    {
        var sum = Vector2.Zero;
        var area = 0f;
        for (var i = 0; i < p.Count; i++)
        {
            // Measured from the first point, which keeps the numbers small and precise far from
            // the origin.
            var (a, b) = (p[i] - p[0], p[(i + 1) % p.Count] - p[0]);
            sum += (a + b) * Cross(a, b);
            area += Cross(a, b);
        }
        // Here area is twice the real one, hence 3 and not 6. An outline without area would divide
        // by zero.
        return p[0] + sum / (3 * area);
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public static bool Contains(IReadOnlyList<Vector2> p, Vector2 q)
    {
        var inside = false;
        // Counts the edges crossed by a ray towards +X; an odd count means inside. Comparing with
        // > on both ends counts a shared corner once and skips level edges, which would divide by
        // zero.
        for (int i = 0, j = p.Count - 1; i < p.Count; j = i++)
            if (p[i].Y > q.Y != p[j].Y > q.Y && q.X < (p[j].X - p[i].X) * (q.Y - p[i].Y) / (p[j].Y - p[i].Y) + p[i].X)
                inside = !inside;
        return inside;
    }

    /// <summary>
    /// Has no sign, so callers need Contains to tell inside from outside.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public static float Distance(IReadOnlyList<Vector2> p, Vector2 q)
    {
        var best = float.MaxValue;
        for (var i = 0; i < p.Count; i++)
            best = MathF.Min(best, DistanceToSegment(q, p[i], p[(i + 1) % p.Count]));
        return best;
    }

    public static float DistanceToSegment(Vector2 q, Vector2 a, Vector2 b)
    {
        var ab = b - a;
        // The lower bound covers a segment of no length, which then acts as the point a.
        var t = Math.Clamp(Vector2.Dot(q - a, ab) / MathF.Max(ab.LengthSquared(), 1e-6f), 0, 1);
        return Vector2.Distance(q, a + ab * t);
    }

    /// <summary>Drops points that hardly bend the outline.</summary>
    public static List<Vector2> Simplify(IReadOnlyList<Vector2> p, float tolerance)
    {
        var kept = p.ToList();
        for (var changed = true; changed && kept.Count > 4; )
        {
            changed = false;
            for (var i = 0; i < kept.Count && kept.Count > 4; i++)
            {
                if (DistanceToSegment(kept[i], kept[(i + kept.Count - 1) % kept.Count], kept[(i + 1) % kept.Count]) > tolerance)
                    continue;
                // The next point slides into i and is passed over until the next round, so a curve
                // is thinned evenly and not eaten up from one end.
                kept.RemoveAt(i);
                changed = true;
            }
        }
        return kept;
    }

    /// <summary>Moves every edge inwards; corners are mitred, so point i stays point i.</summary>
    public static List<Vector2> Inset(IReadOnlyList<Vector2> p, float by)
    {
        var result = new List<Vector2>(p.Count);
        for (var i = 0; i < p.Count; i++)
        {
            Vector2 a = Vector2.Normalize(p[i] - p[(i + p.Count - 1) % p.Count]),
                b = Vector2.Normalize(p[(i + 1) % p.Count] - p[i]);
            Vector2 na = new(-a.Y, a.X),
                nb = new(-b.Y, b.X);
            // At a right angle the dot product is 0 and the point moves by the full distance along
            // both normals. The floor of .35 stops the mitre running far off at corners sharper
            // than about 50 degrees. A negative distance grows the outline. Neighbouring points
            // must differ.
            result.Add(p[i] + (na + nb) * (by / MathF.Max(1 + Vector2.Dot(na, nb), .35f)));
        }
        return result;
    }

    /// <summary>Ear clipping. Triples come clockwise from above, ready for a mesh.</summary>
    public static List<int> Triangulate(IReadOnlyList<Vector2> p)
    {
        var rest = Enumerable.Range(0, p.Count).ToList();
        var triangles = new List<int>(p.Count * 3);
        for (var guard = 0; rest.Count > 2 && guard < p.Count * 2; guard++)
        {
            var ear = FindEar(p, rest);
            // Without an ear the triangles found so far are returned, so callers may get fewer
            // than Count - 2.
            if (ear < 0)
                break;
            triangles.AddRange([rest[(ear + 1) % rest.Count], rest[ear], rest[(ear + rest.Count - 1) % rest.Count]]);
            rest.RemoveAt(ear);
        }
        return triangles;
    }

    private static int FindEar(IReadOnlyList<Vector2> p, List<int> rest)
    {
        // Starting below zero lets a point on a straight line, of quality 0, count as an ear when
        // nothing better is left. Quality is the ear's height over its base: .5 for half a square.
        var (best, bestQuality) = (-1, -1f);
        for (var i = 0; i < rest.Count; i++)
        {
            Vector2 a = p[rest[(i + rest.Count - 1) % rest.Count]],
                b = p[rest[i]],
                c = p[rest[(i + 1) % rest.Count]];
            var area = Cross(b - a, c - b);
            if (area < -1e-4f)
                continue;
            // Fat ears first: slivers shade badly and confuse physics.
            var quality = area / MathF.Max((c - a).LengthSquared(), 1e-6f);
            if (quality <= bestQuality)
                continue;
            var clear = true;
            foreach (var k in rest)
            {
                var q = p[k];
                // Compared by value, so that a second point at the same place as a corner doesn't
                // block the ear.
                if (q == a || q == b || q == c)
                    continue;
                if (Cross(b - a, q - a) > 0 && Cross(c - b, q - b) > 0 && Cross(a - c, q - c) > 0)
                {
                    clear = false;
                    break;
                }
            }
            if (clear)
                (best, bestQuality) = (i, quality);
        }
        return best;
    }
}
