/*
 * Paints wear, edge lines and the centre line on a range of stations of a paved road; the centre
 * line is solid in tight bends and near the road's ends, dashed elsewhere, and missing on one-way
 * roads.
 */
using Movaria.City.Plan;
using Movaria.Roads.Description;

namespace Movaria.City.Surfaces;

/// <summary>Lines of country roads, one piece after the other.</summary>
internal static class OpenMarkings
{
    /// <summary>Nobody sees round a tighter bend far enough to overtake.</summary>
    private const float BlindBend = 160;

    public static void Build(MeshBuilder marks, RoadShape road, int first, int last, SignCustom custom)
    {
        var k = road.Kind;
        if (k.Paving is Paving.Gravel or Paving.Dirt)
            return;
        float from = road.Stations[first],
            to = road.Stations[last];
        RoadWear.Build(marks, road, from, to);
        foreach (var side in new[] { -1, 1 })
            RoadMarkings.Stripe(marks, road, road.Kerb(side) - side * MathF.Min(k.Margin, .3f), from, to, .13f);
        if (road.Section.IsOneWay)
            return;
        var centre = custom != SignCustom.European ? "MarkingYellow" : "Marking";
        for (var i = first; i < last; i++)
        {
            float a = road.Stations[i],
                b = road.Stations[i + 1];
            if (road.Axis.RadiusNear((a + b) / 2) < BlindBend || a < 25 || b > road.Length - 25)
                RoadMarkings.Stripe(marks, road, 0, a, b, .12f, centre);
        }
        const float dash = 4,
            gap = 8;
        // Dashes start at multiples of 12 m along the whole road, so pieces built apart keep one
        // rhythm: a piece from 50 m starts with the dash at 60, and a piece that ends at 60 leaves
        // that dash to the next.
        for (var s = MathF.Ceiling(from / (dash + gap)) * (dash + gap); s < to; s += dash + gap)
            if (s > 25 && s + dash < road.Length - 25 && road.Axis.RadiusNear(s) >= BlindBend)
                RoadMarkings.Stripe(marks, road, 0, s, s + dash, .12f, centre);
    }
}
