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

    /// <summary>How much of dry land has something on it.</summary>
    private const float Scrub = .34f;

    private static bool IsOnSite(MapDescription map, Vector2 p) =>
        map.Sites.Exists(site => Vector2.DistanceSquared(new Vector2(site.X, site.Z), p) < (site.Kind == SiteKind.Castle ? 42 * 42 : 17 * 17));

    /// <summary>Crowns would grow through the road.</summary>
    private static bool IsUnderBridge(CityPlan plan, Vector3 at) => plan.Network.Index.Near(at, 9, includeTurns: false, height: 60).MoveNext();

    public static List<PropPlacement> Scatter(CityPlan plan, RoadBeds beds, LandMesh land, LandPaint paint)
    {
        var plants = new List<PropPlacement>();
        var shape = plan.Map.Land!;
        var dice = new Dice(shape.Seed * 13 + 4);
        var trees = LandPaint.TreesOf(shape.Cover);
        if (trees.Length == 0)
            return plants;
        for (var i = 0; i < land.Squares.Count; i++)
        {
            var triangles = land.Triangles[i];
            for (var t = 0; t < triangles.Count; t += 3)
            {
                Vector3 a = land.Positions[triangles[t]],
                    b = land.Positions[triangles[t + 1]],
                    c = land.Positions[triangles[t + 2]];
                var flat = Ground.Flat((a + b + c) / 3);
                var area = MathF.Abs(Ground.Cross(Ground.Flat(b - a), Ground.Flat(c - a))) / 2;
                var far = beds.FarDistance(flat);
                if (far > 420 || a.Y < shape.Water + 1)
                    continue;
                // Farther woods need fewer trees to look full.
                var each = far < 130 ? 55 : 55 * far * far / (130 * 130);
                var wood = paint.Wood(flat);
                // Single trees gather in copses.
                var copse = wood > 0 ? 0 : .4f * Rendering.Easing.Smooth(.74f, .84f, Noise.At(flat / 21 + new Vector2(shape.Seed)));
                var scrub = shape.Cover == LandCover.Desert ? Scrub * (1 - wood) : 0;
                for (var count = area / each * (wood + copse + scrub); count > 0 && dice.Next() < count; count--)
                {
                    float u = dice.Next(),
                        v = dice.Next();
                    if (u + v > 1)
                        (u, v) = (1 - u, 1 - v);
                    var at = a + (b - a) * u + (c - a) * v;
                    if (
                        beds.Near(Ground.Flat(at)).Distance < Clear
                        || IsUnderBridge(plan, at)
                        || plan.ToRiver(Ground.Flat(at)) < 6
                        || IsOnSite(plan.Map, Ground.Flat(at))
                        || plan.IsByLandmark(Ground.Flat(at), 6)
                        || plan.IsOnPasture(Ground.Flat(at))
                    )
                        continue;
                    var size = dice.Between(.72f, 1.25f) * (far > 130 ? 1.25f : 1);
                    var isScrub = scrub > 0 && dice.Chance(scrub / (wood + copse + scrub));
                    var model =
                        isScrub ? dice.Pick(ScrubModels.All)
                        : dice.Chance(wood > .6f ? .1f : .5f) ? "Bush"
                        : "Tree" + (int)dice.Pick(trees);
                    plants.Add(
                        new PropPlacement(model, Matrix4x4.CreateScale(size) * Matrix4x4.CreateTranslation(at - new Vector3(0, .2f, 0)), dice.Next())
                    );
                }
            }
        }
        return plants;
    }
}
