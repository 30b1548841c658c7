/*
 * Fills one city block: the ground first, then buildings chosen by land use, each paired with a
 * collider of its height. Build squares up the outline with Corners and hands it to Perimeter for
 * closed rows, to Villas for detached houses, or to WorksYard for sheds and containers; other uses
 * get only what BlockGround lays. A footprint must pass IsClear before anything stands on it, and
 * WorksYard calls back into IsClear, Within and Along for its own placing. Outlines must run
 * anticlockwise, because the left of an edge is taken as inwards.
 */
using Movaria.City.Buildings;
using Movaria.City.Plan;
using Movaria.City.Signs;
using Movaria.Roads.Description;
using static Movaria.Roads.Geometry.Ground;

namespace Movaria.City.Blocks;

/// <summary>Puts buildings on a block. A house takes the manner of the street it faces, so districts blend inside the blocks.</summary>
internal sealed class BlockBuilder(CityPlan plan, SignAtlas signs)
{
    public void Build(CityChunk chunk, Block block)
    {
        BlockGround.Build(chunk.GroundBuilder, block);
        var outline = Corners(block.Outline);
        switch (block.Use)
        {
            case LandUse.OldTown:
                Perimeter(chunk, block, outline, 11, 7, 11);
                break;
            case LandUse.Midtown:
                Perimeter(chunk, block, outline, 15, 13, 20);
                break;
            case LandUse.Business:
                Perimeter(chunk, block, outline, 32, 22, 34);
                break;
            case LandUse.Rows:
                Perimeter(chunk, block, Polygon.Inset(outline, RowHouse.Garden), 12, 6.4f, 7.6f);
                break;
            case LandUse.Suburb:
                Villas(chunk, block, outline);
                break;
            case LandUse.Industrial or LandUse.Harbour:
                new WorksYard(this).Build(chunk, block, outline);
                break;
        }
    }

    /// <summary>The outline with rounded street corners made sharp again.</summary>
    public static List<Vector2> Corners(List<Vector2> outline)
    {
        // Simplify returns a new list, so the edits below leave the caller's outline alone. At
        // least three points stay.
        var simple = Polygon.Simplify(outline, .9f);
        for (var i = 0; i < simple.Count && simple.Count > 3; i++)
        {
            Vector2 before = simple[(i + simple.Count - 1) % simple.Count],
                a = simple[i],
                b = simple[(i + 1) % simple.Count],
                after = simple[(i + 2) % simple.Count];
            if (Vector2.Distance(a, b) > 9)
                continue;
            Vector2 u = a - before,
                v = b - after;
            var cross = Cross(u, v);
            if (MathF.Abs(cross) < .15f * u.Length() * v.Length())
                continue;
            // Finds where the side arriving at a meets the side leaving b, as a + u * t. With
            // before (0,0), a (10,0), b (13,3) and after (13,13), t is .3 and the tip (13,0),
            // which lies 2.1 from the cut and is accepted.
            var t = Cross(b - a, v) / cross;
            // At a pointed corner the tip would stand in the street.
            if (t < 0 || Polygon.DistanceToSegment(a + u * t, a, b) > 3.2f)
                continue;
            simple[i] = a + u * t;
            simple.RemoveAt((i + 1) % simple.Count);
            // Both neighbouring edges have changed, so the search starts again. Each merge removes
            // a point, so this ends.
            i = -1;
        }
        return simple;
    }

    private void Perimeter(CityChunk chunk, Block block, List<Vector2> outline, float depth, float narrow, float wide)
    {
        foreach (var lot in LotCutter.Cut(Polygon.Inset(outline, .15f), depth, narrow, wide, block.Number))
            if (IsClear(lot.Site, .5f))
                chunk.Upright(lot.Site, () => chunk.Colliders.Add(new BuildingCollider(lot.Site, House(chunk, block.Use, lot))));
    }

    /// <returns>Its height.</returns>
    private float House(CityChunk chunk, LandUse manner, Lot lot)
    {
        var (fewest, most) = chunk.Style.FlatStoreys;
        // A point 9 m out from the middle of the front, in the street. The land use there, not the
        // block's own, sets the storeys of flats.
        var street = Flat(lot.Site.OnFront(lot.Site.Width / 2, 0).At(0, 0, -9));
        var (use, busy) = (plan.UseAt(street), IsBusy(street));
        // Only Midtown reaches the last arm through Perimeter. If FlatStoreys is 3 to 6, a house
        // facing a business street gets 5 to 9, a corner house elsewhere 3 to 7, and the rest 3 to
        // 6.
        return manner switch
        {
            LandUse.OldTown => TownHouse.Build(chunk, lot, busy || lot.IsCorner || new Dice(lot.Seed).Chance(.5f), signs),
            LandUse.Rows => RowHouse.Build(chunk, lot),
            LandUse.Business => Tower.Build(chunk, lot, Storeys(lot.Site.Centre, lot.Seed), signs),
            _ => Apartments.Build(
                chunk,
                lot,
                use == LandUse.Business ? 5 : fewest,
                use == LandUse.Business ? Math.Max(9, most)
                    : lot.IsCorner ? most + 1
                    : most,
                busy,
                signs
            ),
        };
    }

    /// <summary>Towers grow towards the peaks of the skyline.</summary>
    private int Storeys(Vector2 at, int seed)
    {
        var dice = new Dice(seed + 77);
        float storeys = 3 + dice.Next() * 5,
            height = dice.Next(),
            tallest = 0;
        // Each peak fades as a bell curve, to about .37 of its height at its radius. The largest
        // counts, not the sum, so overlapping peaks don't pile up. With most 40, height .5 and 5
        // base storeys, a tower has 27 storeys at the peak and 13 at its radius.
        foreach (var (x, z, radius, most) in plan.Map.Skyline)
            tallest = MathF.Max(tallest, MathF.Exp(-Vector2.DistanceSquared(at, new(x, z)) / (radius * radius)) * float.Lerp(4, most, height));
        return (int)(storeys + tallest);
    }

    /// <summary>
    /// The distance to the middle of the axis is a cheap first test. No point within 14 m of a road
    /// can fail it, so Project runs just for roads nearby.
    /// </summary>
    private bool IsBusy(Vector2 street)
    {
        foreach (var road in plan.Roads)
            if (
                road.Kind is { Rank: > 1, IsMotorway: false, Style: not RoadStyle.Works }
                && Vector2.Distance(street, Flat(road.Axis.At(road.Length / 2))) < road.Length / 2 + 30
                && road.Axis.Project(new Vector3(street.X, 0, street.Y)).Offset < 14
            )
                return true;
        return false;
    }

    private void Villas(CityChunk chunk, Block block, List<Vector2> outline)
    {
        var taken = new List<Footprint>();
        for (var i = 0; i < outline.Count; i++)
        {
            Vector2 p = outline[i],
                q = outline[(i + 1) % outline.Count],
                run = Vector2.Normalize(q - p),
                inwards = new(-run.Y, run.X);
            var length = Vector2.Distance(p, q);
            // Leaves 2 m of each edge free in all; an edge too short for one plot gives zero.
            var plots = (int)((length - 2) / Villa.Plot);
            for (var k = 0; k < plots; k++)
            {
                // Centres the row on the edge. Three plots sit at -1, 0 and +1 plot widths from
                // its middle.
                var at = p + run * (length / 2 + (k - (plots - 1) / 2f) * Villa.Plot);
                var frame = new Frame(Up(at, 0), inwards);
                var plot = Footprint.Box(frame, -Villa.Plot / 2 + .2f, Villa.Plot / 2 - .2f, .3f, Villa.Depth - 3);
                // The margin of -1 lets a plot reach up to a metre outside the outline, and the
                // shrunken copy lets plots of different edges touch slightly at a corner.
                if (!Within(outline, plot.Grow(-.2f), -1) || !IsClear(plot, 1) || taken.Exists(t => t.Overlaps(plot.Grow(-.5f))))
                    continue;
                taken.Add(plot);
                var (house, height) = Villa.Build(chunk, frame, block.Number * 311 + i * 37 + k);
                chunk.Colliders.Add(new BuildingCollider(house, height));
            }
        }
    }

    /// <summary>Nothing is built under a motorway, on the tracks, or on somebody else's plot.</summary>
    public bool IsClear(Footprint f, float margin)
    {
        // Never less than half the diagonal, so it works as a radius in the test of service plots.
        // For a square of 20 m it is 20, and .7 of it is close to the true half diagonal of 14.1.
        var reach = f.Width / 2 + f.Depth / 2;
        if (plan.IsByLandmark(f.Centre, reach * .7f))
            return false;
        foreach (var strip in plan.Strips)
            if (strip.Plot.Overlaps(f))
                return false;
        foreach (var lot in plan.Services)
            if (Vector2.Distance(lot.Plot.Centre, f.Centre) < reach + 40 && lot.Plot.Overlaps(f))
                return false;
        // Tests the corners and the middle of each side. The margin widens only this distance from
        // the tracks; the tests above ignore it.
        for (var corner = 0; corner < 4; corner++)
            foreach (var t in new[] { 0, .5f })
                if (plan.IsByTrack(Vector2.Lerp(f[corner], f[corner + 1], t), 4.5f + margin))
                    return false;
        return true;
    }

    /// <summary>
    /// Checks twelve points on the rim of f. A positive margin asks for that much room inside the
    /// outline; a negative one allows that much overhang outside it, so -1 accepts a point .8 m out
    /// but not one 1.2 m out.
    /// </summary>
    public static bool Within(IReadOnlyList<Vector2> outline, Footprint f, float margin)
    {
        for (var i = 0; i < 4; i++)
            foreach (var t in new[] { 0f, .33f, .66f })
            {
                var p = Vector2.Lerp(f[i], f[i + 1], t);
                var inside = Polygon.Contains(outline, p);
                var distance = Polygon.Distance(outline, p);
                if (inside ? distance < margin : distance > -margin)
                    return false;
            }
        return true;
    }

    /// <summary>Axes in the middle of the block along its longest side.</summary>
    public static Frame Along(List<Vector2> outline)
    {
        // Needs an outline with at least one point and a longest edge that isn't zero, or there is
        // no direction to take.
        var longest = Enumerable.Range(0, outline.Count).MaxBy(i => Vector2.Distance(outline[i], outline[(i + 1) % outline.Count]));
        var run = Vector2.Normalize(outline[(longest + 1) % outline.Count] - outline[longest]);
        return new Frame(Up(Polygon.Centre(outline), 0), new Vector2(-run.Y, run.X));
    }
}
