using Movaria.City.Plan;
using Movaria.City.Props;
using Movaria.Roads.Description;
using Movaria.Roads.Geometry;

namespace Movaria.City.Landscape.Land;

/// <summary>Woods, single trees and bushes, each standing on the ground as it is drawn.</summary>
internal static class Plants
{
    /// <summary>Nearer to an edge than this nothing grows.</summary>
    private const float Clear = 7;

    /// <summary>Trees and boulders leave room for a car that strays from the road.</summary>
    private const float ClearOfTrees = 9,
        ClearOfBoulders = 12;

    /// <summary>Width of a cell, in which one tree stands at most.</summary>
    private const float Cell = 7.4f;

    /// <summary>Metres from the roads up to which woods are full, and beyond which nothing grows.</summary>
    private const float Full = 130,
        Far = 420;

    private static bool IsOnSite(MapDescription map, Vector2 p) =>
        map.Sites.Exists(site => Vector2.DistanceSquared(new Vector2(site.X, site.Z), p) < (site.Kind == SiteKind.Castle ? 42 * 42 : 17 * 17));

    /// <summary>Crowns would grow through the road.</summary>
    private static bool IsUnderBridge(CityPlan plan, Vector3 at) => plan.Network.Index.Near(at, 9, includeTurns: false, height: 60).MoveNext();

    /// <summary>What grows in a cell depends on the place alone, so woods stay as they are when the squares of the land change.</summary>
    public static IEnumerable<PropPlacement> Scatter(CityPlan plan, RoadBeds beds, LandMesh land, LandPaint paint)
    {
        var shape = plan.Map.Land!;
        var trees = LandPaint.TreesOf(shape.Cover);
        var (small, dense) = ScrubModels.On(shape.Cover);
        return trees.Length == 0 ? [] : land.Triangles.AsParallel().AsOrdered().SelectMany(triangles => On(triangles).ToList()).AsSequential();

        IEnumerable<PropPlacement> On(List<int> triangles)
        {
            for (var t = 0; t < triangles.Count; t += 3)
            {
                Vector3 a = land.Positions[triangles[t]],
                    b = land.Positions[triangles[t + 1]],
                    c = land.Positions[triangles[t + 2]];
                Vector2 low = Ground.Flat(Vector3.Min(a, Vector3.Min(b, c))) / Cell,
                    high = Ground.Flat(Vector3.Max(a, Vector3.Max(b, c))) / Cell;
                if (beds.FarDistance(Ground.Flat(a)) - Vector2.Distance(low, high) * Cell > Far)
                    continue;
                for (var x = (int)MathF.Floor(low.X); x <= high.X; x++)
                for (var z = (int)MathF.Floor(low.Y); z <= high.Y; z++)
                {
                    var dice = Dice.At(x, z, shape.Seed * 13 + 4);
                    var place = new Vector2(x + dice.Next(), z + dice.Next()) * Cell;
                    if (OnTriangle(place, a, b, c) is { } at && Grow(place, at, ref dice) is { } plant)
                        yield return plant;
                }
            }
        }

        PropPlacement? Grow(Vector2 place, Vector3 at, ref Dice dice)
        {
            var far = beds.FarDistance(place);
            // Farther woods need fewer trees to look full.
            var share = dice.Next() * MathF.Max(1, far * far / (Full * Full));
            if (far > Far || share > 1 || at.Y < shape.Water + 1)
                return null;
            var wood = paint.Wood(place);
            // Single trees gather in copses.
            var copse = wood > 0 ? 0 : .4f * Rendering.Easing.Smooth(.74f, .84f, Noise.At(place / 21 + new Vector2(shape.Seed)));
            var scrub = dense * (1 - wood);
            if (share > wood + copse + scrub)
                return null;
            var room = beds.Near(place).Distance;
            if (
                room < Clear
                || IsUnderBridge(plan, at)
                || plan.ToRiver(place) < 6
                || IsOnSite(plan.Map, place)
                || plan.IsByLandmark(place, 6)
                || plan.IsOnPasture(place)
            )
                return null;
            var size = dice.Between(.72f, 1.25f) * (far > Full ? 1.25f : 1);
            var isScrub = scrub > 0 && dice.Chance(scrub / (wood + copse + scrub));
            var model =
                isScrub ? dice.Pick(small)
                : dice.Chance(wood > .6f ? .1f : .5f) ? "Bush"
                : "Tree" + (int)dice.Pick(trees);
            if (room < ClearOfTrees && model.StartsWith("Tree", StringComparison.Ordinal))
                return null;
            if (room < ClearOfBoulders && model.EndsWith("Boulder", StringComparison.Ordinal))
                return null;
            return new PropPlacement(model, Matrix4x4.CreateScale(size) * Matrix4x4.CreateTranslation(at - new Vector3(0, .2f, 0)), dice.Next());
        }
    }

    private static Vector3? OnTriangle(Vector2 place, Vector3 a, Vector3 b, Vector3 c)
    {
        Vector2 ab = Ground.Flat(b - a),
            ac = Ground.Flat(c - a),
            to = place - Ground.Flat(a);
        float whole = Ground.Cross(ab, ac),
            u = Ground.Cross(to, ac) / whole,
            v = Ground.Cross(ab, to) / whole;
        return u >= 0 && v >= 0 && u + v < 1 ? Ground.Up(place, a.Y + (b.Y - a.Y) * u + (c.Y - a.Y) * v) : null;
    }
}
