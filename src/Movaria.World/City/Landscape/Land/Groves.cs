/*
 * Lays a grid along the crop rows over the roads' bounds, widened by the farthest distance, shifts
 * each point a little, and yields a tree where field, roads, woods, river, landmarks and pastures
 * allow it.
 */
using Movaria.City.Plan;
using Movaria.Roads.Description;
using Movaria.Roads.Geometry;

namespace Movaria.City.Landscape.Land;

/// <summary>Olive trees in rows, as far from the roads as one sees them singly.</summary>
internal static class Groves
{
    private const float Spacing = 8.5f,
        Verge = 8,
        Far = 240;

    public static IEnumerable<PropPlacement> Plant(CityPlan plan, RoadBeds beds, LandHeights heights, LandPaint paint)
    {
        if (paint.Fields is not { } fields)
            yield break;
        var (low, high) = (beds.Bounds.Low - new Vector2(Far), beds.Bounds.High + new Vector2(Far));
        Vector2[] corners = [low, high, new(low.X, high.Y), new(high.X, low.Y)];
        // The rows run aslant to the map, so the least and greatest values along and across them
        // may come from any of the four corners.
        var ends = Array.ConvertAll(corners, fields.AlongRows);
        // Rejected points draw two numbers, planted ones five, so changing a test below also moves
        // the trees after it.
        var dice = new Dice(plan.Map.Land!.Seed * 17 + 2);
        for (var along = ends.Min(end => end.X); along < ends.Max(end => end.X); along += Spacing)
        for (var across = ends.Min(end => end.Y); across < ends.Max(end => end.Y); across += Spacing)
        {
            var p = fields.InRow(along + dice.Between(-.5f, .5f), across + dice.Between(-.5f, .5f));
            if (
                !fields.IsGrove(p)
                || beds.FarDistance(p) > Far
                || beds.Near(p).Distance < Verge
                || paint.Wood(p) > .1f
                || plan.ToRiver(p) < Verge
                || plan.IsByLandmark(p, Verge)
                || plan.IsOnPasture(p)
            )
                continue;
            // Scale and turn come before the translation, which would otherwise be scaled and
            // turned too.
            var turn = Matrix4x4.CreateScale(dice.Between(.8f, 1.15f)) * Matrix4x4.CreateRotationY(dice.Next() * MathF.Tau);
            var at = Ground.Up(p, heights.At(p) - .1f);
            yield return new PropPlacement("Tree" + (int)TreeKind.Olive, turn * Matrix4x4.CreateTranslation(at), dice.Next());
        }
    }
}
