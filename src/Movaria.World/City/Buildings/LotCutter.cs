using Movaria.City.Blocks;
using Movaria.Roads.Geometry;

namespace Movaria.City.Buildings;

/// <summary>Divides the rim of a block into lots, so that the street has no gaps.</summary>
internal static class LotCutter
{
    /// <summary>Corners flatter than this are bends of one street, not street corners.</summary>
    private const float Flat = 150 * MathF.PI / 180;

    public static IEnumerable<Lot> Cut(IReadOnlyList<Vector2> outline, float depth, float narrow, float wide, int seed)
    {
        var count = outline.Count;
        var angles = Enumerable.Range(0, count).Select(i => Angle(outline[(i + count - 1) % count], outline[i], outline[(i + 1) % count])).ToArray();
        var lengths = Enumerable.Range(0, count).Select(i => Vector2.Distance(outline[i], outline[(i + 1) % count])).ToArray();
        // Small blocks get shallow houses, which leaves room for a yard.
        depth = MathF.Min(depth, Polygon.Distance(outline, Polygon.Centre(outline)) * .8f);
        // A corner house may not take more than half of a short side.
        float Reach(int corner, int edge) => MathF.Min(depth * Cotangent(angles[corner]), lengths[edge] * .46f);
        var inner = Polygon.Inset(outline, depth);
        for (var i = 0; i < count; i++)
        {
            int next = (i + 1) % count,
                before = (i + count - 1) % count;
            Vector2 p = outline[i],
                q = outline[next],
                run = Vector2.Normalize(q - p),
                inwards = new(-run.Y, run.X),
                runBefore = Vector2.Normalize(p - outline[before]);
            float start = Reach(i, i),
                end = lengths[i] - Reach(next, i),
                startBefore = Reach(i, before);
            if (angles[i] < Flat && start > 4 && startBefore > 4)
            {
                var isWhole = start > depth * Cotangent(angles[i]) - .01f && startBefore > start - .01f;
                yield return new Lot(
                    new Footprint(p - runBefore * startBefore, p, p + run * start, isWhole ? inner[i] : p - runBefore * startBefore + run * start),
                    true,
                    seed * 977 + i * 31 + 5
                );
            }
            if (end - start < narrow * .5f)
                continue;
            var dice = new Dice(seed * 131 + i * 17);
            var lots = Math.Max(1, (int)MathF.Round((end - start) / dice.Between(narrow, wide)));
            Vector2 Front(int k) =>
                p + run * (start + (end - start) * (k + (k > 0 && k < lots ? new Dice(seed + i * 7 + k).Between(-.14f, .14f) : 0)) / lots);
            for (var k = 0; k < lots; k++)
            {
                Vector2 a = Front(k),
                    b = Front(k + 1);
                var c = k == lots - 1 && angles[next] >= Flat ? inner[next] : b + inwards * depth;
                var d = k == 0 && angles[i] >= Flat ? inner[i] : a + inwards * depth;
                yield return new Lot(new Footprint(a, b, c, d), false, seed * 977 + i * 131 + k * 7 + 400);
            }
        }
    }

    private static float Cotangent(float angle) => angle >= Flat ? 0 : 1 / MathF.Tan(angle / 2);

    /// <summary>Inner angle of an anticlockwise outline.</summary>
    private static float Angle(Vector2 before, Vector2 at, Vector2 after)
    {
        Vector2 a = before - at,
            b = after - at;
        var angle = MathF.Atan2(Ground.Cross(b, a), Vector2.Dot(a, b));
        return angle < 0 ? angle + MathF.Tau : angle;
    }
}
