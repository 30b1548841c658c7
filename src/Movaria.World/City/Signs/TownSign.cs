/*
 * Puts a town's name board beside a country road, near each end where a street begins. Build is
 * called for a stretch of the road, looks at both ends, and adds posts, board and text to the
 * chunk's mesh. The lettering comes from the sign atlas, under the key that KeyOf makes for both.
 */
using Movaria.City.Plan;
using Movaria.Roads.Description;
using Movaria.Roads.Geometry;

namespace Movaria.City.Signs;

/// <summary>The board where a country road enters a town. In Europe the town's limit begins there.</summary>
internal static class TownSign
{
    private const float BeforeJunction = 9,
        Reach = 450;

    public static string KeyOf(string town) => "Town " + town;

    public static void Build(CityChunk chunk, RoadShape road, float from, float to, CityPlan plan, SignAtlas signs)
    {
        if (road.Kind.Style != RoadStyle.Country || road.Section.Forward.FirstOrDefault() is not { } lane)
            return;
        // The side is -1 at the road's start and 1 at its end. It picks the kerb and turns the
        // frame, so each board stands for traffic leaving the country road.
        foreach (var (end, side) in new[] { (lane.Start, -1), (lane.End, 1) })
        {
            // Comparing with true also skips an end that has no junction at all.
            if (end?.Arms.Exists(arm => arm.Road.Kind is { IsOpen: false, IsMotorway: false }) != true)
                continue;
            // The limit changes where the road becomes a street. A junction between the two has signs of its own.
            var toEnd = end.Arms.Count > 2 ? BeforeJunction : 1;
            var along = side > 0 ? road.Length - toEnd : toEnd;
            // The far limit is excluded, so a board on the seam of two stretches is built once.
            if (along < from || along >= to)
                continue;
            if (TownAt(plan.Map, Ground.Flat(road.Place(along, 0))) is not { } town)
                continue;
            var isEuropean = plan.Map.Signs == SignCustom.European;
            var (width, height, foot) = isEuropean ? (1.9f, .95f, 1.25f) : (2.3f, .6f, 1.7f);
            var frame = new Frame(road.Place(along, road.Kerb(side) + side * 2.4f), road.Direction(along) * side);
            var mesh = chunk.SolidBuilder;
            mesh.Tint = new Vector3(.55f);
            foreach (var x in new[] { -.38f, .38f })
                mesh.Box("PaintedMetal", frame, new Vector3(x * width - .04f, -.6f, -.03f), new Vector3(x * width + .04f, foot + height, .03f));
            mesh.Tint = isEuropean ? new Vector3(.95f, .72f, .05f) : new Vector3(.05f, .36f, .22f);
            mesh.Box("PaintedMetal", frame, new Vector3(-width / 2, foot, -.06f), new Vector3(width / 2, foot + height, -.03f), bottom: true);
            mesh.Tint = Vector3.One;
            var margin = isEuropean ? .28f : .12f;
            // The text lies 1 cm in front of the board, whose face is at -.06; in the same plane
            // the two would flicker.
            mesh.Text(
                "RoadSign",
                frame.At(-width / 2 + .06f, foot + margin, -.07f),
                frame.At(width / 2 - .06f, foot + margin, -.07f),
                height - 2 * margin,
                signs.Find(KeyOf(town))
            );
        }
    }

    /// <summary>
    /// The nearest named district within 450 metres, or null, and then no board is built.
    /// </summary>
    private static string? TownAt(MapDescription map, Vector2 p) =>
        map
            .Districts.Where(district => district.Name is not null && Vector2.Distance(new(district.X, district.Z), p) < Reach)
            .MinBy(district => Vector2.Distance(new(district.X, district.Z), p))
            ?.Name;
}
