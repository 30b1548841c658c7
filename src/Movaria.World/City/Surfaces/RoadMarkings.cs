/*
 * Paints a road's lines as thin quads. Build first has RoadWear cover the whole road, then picks
 * centre line, lane lines, bay marks and edge lines from the road's kind. Stripe cuts a line into
 * the road's pieces, and all paint ends in Quad, which RoadWear borrows for its patches. Positions
 * across are metres right of the road's middle, so the backward lanes lie at negative ones.
 */
using Movaria.City.Plan;
using Movaria.Roads.Description;

namespace Movaria.City.Surfaces;

/// <summary>Lines along the roads, as decals so that they never flicker. Yellow parts directions, white parts lanes.</summary>
internal static class RoadMarkings
{
    /// <summary>
    /// RoadWear raises its own vertices by the same Lift, so a change here moves wear and paint
    /// together.
    /// </summary>
    public const float Lift = .006f,
        Line = .12f;

    public static void Build(MeshBuilder mesh, RoadShape road, IReadOnlyList<ParkingBay> bays, SignCustom custom)
    {
        var isEuropean = custom == SignCustom.European;
        var centre = isEuropean ? "Marking" : "MarkingYellow";
        RoadWear.Build(mesh, road, 0, road.Length);
        // Neither gets paint, yet a Lane can still have wear, which is why RoadWear comes before
        // this return.
        if (road.Road.Cobbled || road.Kind.Style == RoadStyle.Lane)
            return;
        float start = .2f,
            end = road.Length - .2f;
        var k = road.Kind;
        // The line covers .04 to .16 m inside the median's edge. StreetSurface sets the median's
        // kerb .32 m inside, so the paint stays clear of it.
        if (k.Median >= 2)
            foreach (var side in new[] { -1, 1 })
                Stripe(mesh, road, side * (k.Median / 2 - .1f), start, end, Line, centre);
        else if (isEuropean && k.Style != RoadStyle.Residential)
            Dashes(mesh, road, 0, start + 3, end - 3, centre);
        else if (k.Style != RoadStyle.Residential)
            foreach (var x in new[] { -.13f, .13f })
                Stripe(mesh, road, x, start, end, .10f, centre);
        else if (k.HasParking)
            Dashes(mesh, road, 0, start + 9, end - 9, centre);
        foreach (var (lanes, side) in new[] { (road.Section.Forward.Count, 1), (road.Section.Backward.Count, -1) })
            for (var lane = 1; lane < lanes; lane++)
            {
                // Close to the stop line nobody changes lanes any more.
                var x = side * (k.Median / 2 + lane * k.LaneWidth);
                // Forward traffic stops at the end, backward traffic at the start. On 100 m of
                // road a forward line is solid from 83.8 to 99.8, and its dashes keep between 3.2
                // and 81.8.
                float solidFrom = side > 0 ? end - 16 : start,
                    solidTo = side > 0 ? end : start + 16;
                Stripe(mesh, road, x, solidFrom, solidTo, Line);
                Dashes(mesh, road, x, side > 0 ? start + 3 : start + 18, side > 0 ? end - 18 : end - 3, "Marking");
            }
        foreach (var bay in bays)
            Bay(mesh, road, bay);
        if (k.Style == RoadStyle.Works)
            foreach (var side in new[] { -1, 1 })
                Stripe(mesh, road, road.Kerb(side) - side * .3f, start, end, .1f);
    }

    public static void Stripe(MeshBuilder mesh, RoadShape road, float right, float from, float to, float width, string material = "Marking")
    {
        if (to - from < .2f)
            return;
        foreach (var (a, b) in road.Pieces(from, to))
            Quad(
                mesh,
                material,
                road.OnAsphalt(a, right - width / 2),
                road.OnAsphalt(b, right - width / 2),
                road.OnAsphalt(b, right + width / 2),
                road.OnAsphalt(a, right + width / 2)
            );
    }

    private static void Dashes(MeshBuilder mesh, RoadShape road, float right, float from, float to, string material)
    {
        const float length = 3,
            gap = 6;
        // A dash that would overrun is dropped, not shortened: 20 m take dashes at 0 and 9, as a
        // third at 18 would need 21.
        for (var s = from; s + length <= to; s += length + gap)
            Stripe(mesh, road, right, s, s + length, Line, material);
    }

    /// <summary>A T at each end of the bay.</summary>
    private static void Bay(MeshBuilder mesh, RoadShape road, ParkingBay bay)
    {
        float kerb = road.Kerb(bay.Side),
            line = kerb - bay.Side * road.Kind.Margin;
        foreach (var s in new[] { bay.From, bay.To })
        {
            // Kerb and line change places between the two sides. Min and Max put the left edge
            // first, so the quad winds the same way on both.
            Quad(
                mesh,
                "Marking",
                road.OnAsphalt(s - .05f, MathF.Min(line, kerb)),
                road.OnAsphalt(s + .05f, MathF.Min(line, kerb)),
                road.OnAsphalt(s + .05f, MathF.Max(line, kerb)),
                road.OnAsphalt(s - .05f, MathF.Max(line, kerb))
            );
            Stripe(mesh, road, line, s - .45f, s + .45f, .1f);
        }
    }

    public static void Quad(MeshBuilder mesh, string material, Vector3 a, Vector3 b, Vector3 c, Vector3 d)
    {
        var up = new Vector3(0, Lift, 0);
        mesh.Quad(material, a + up, b + up, c + up, d + up);
    }
}
