/*
 * Furnishes the open ground of a block after its houses stand. Dress picks one filling by the
 * block's use and then builds the landmarks that belong to the block. Scatter, Court and Park read
 * the houses from the chunk's colliders through Homes, so these have to be there before Dress is
 * called, or trees would grow through walls. IsFree is their common test for room, and Spots
 * supplies random places to Scatter and Park. One set of dice, seeded by the block's number,
 * passes through all steps by reference, so an extra draw early on changes everything after it.
 */
using Movaria.City.Blocks;
using Movaria.City.Buildings;
using Movaria.City.Landmarks;
using Movaria.City.Plan;
using Movaria.City.Props;
using Movaria.City.Surfaces;
using Movaria.Roads.Description;
using static Movaria.Roads.Geometry.Ground;

namespace Movaria.City.Landscape;

/// <summary>Fills the land that houses leave free: squares, parks, courtyards and the river.</summary>
internal sealed class Gardens(CityPlan plan)
{
    /// <summary>
    /// A use that isn't listed gets no filling, but its landmarks are still built.
    /// </summary>
    public void Dress(CityChunk chunk, Block block)
    {
        var dice = new Dice(block.Number * 401 + 9);
        switch (block.Use)
        {
            case LandUse.Park:
                Park(chunk, block, ref dice);
                break;
            case LandUse.Plaza:
                Plaza(chunk, block, ref dice);
                break;
            case LandUse.Water:
                River(chunk, block, ref dice);
                break;
            case LandUse.Harbour:
                Port.Build(chunk, block, plan);
                break;
            case LandUse.Suburb:
                Scatter(chunk, block, (int)(block.Area / 150), 3, ref dice);
                break;
            case LandUse.Midtown or LandUse.Business:
                Court(chunk, block, ref dice);
                break;
            case LandUse.Rows or LandUse.OldTown:
                // The wide margins keep the planting near the middle of the block, away from the
                // street side.
                Scatter(chunk, block, (int)(block.Area / 190), block.Use == LandUse.Rows ? 18 : 13, ref dice);
                break;
        }
        // Landmarks come after the planting, which has already kept clear of them through
        // IsByLandmark.
        foreach (var (place, _) in plan.Landmarks.Where(landmark => landmark.Block == block))
            Landmark.Of(place.Kind).Build(chunk, Landmark.SiteOf(place, StreetSurface.KerbHeight), block, ref dice);
    }

    /// <summary>Trees, bushes and small things wherever there is room.</summary>
    private void Scatter(CityChunk chunk, Block block, int count, float margin, ref Dice dice)
    {
        var homes = Homes(chunk, block);
        foreach (var p in Spots(block, count, margin, ref dice))
        {
            if (!IsFree(p, 2.2f, homes))
                continue;
            var at = Up(p, StreetSurface.KerbHeight);
            if (dice.Chance(.22f))
                chunk.Add("Bush", at, Vector2.UnitY);
            else
                chunk.Tree(at, dice.Chance(.12f) ? chunk.Style.Ornament : dice.Pick(chunk.Style.Trees), ref dice, .9f);
        }
    }

    /// <summary>
    /// Narrows the chunk's houses to those centred within 220 m of the block's centre, so that
    /// IsFree has fewer to test for each spot.
    /// </summary>
    private static BuildingCollider[] Homes(CityChunk chunk, Block block) =>
        [.. chunk.Colliders.Where(home => Vector2.Distance(home.Footprint.Centre, block.Centre) < 220)];

    /// <summary>
    /// Tells whether a place keeps the given distance from service lots, tracks, landmarks, strips
    /// and houses. Tracks get 5 m on top of it.
    /// </summary>
    private bool IsFree(Vector2 p, float room, BuildingCollider[] homes)
    {
        foreach (var lot in plan.Services)
            if (lot.Contains(p, room))
                return false;
        if (plan.IsByTrack(p, 5 + room))
            return false;
        if (plan.IsByLandmark(p, room))
            return false;
        foreach (var strip in plan.Strips)
            if (strip.Contains(p, room))
                return false;
        // Houses are tested against a square that reaches room to each side. Those centred 60 m
        // away or more (3600 is 60 squared) are passed over before the costlier overlap test.
        var spot = Footprint.Box(new Frame(Up(p, 0), Vector2.UnitY), -room, room, -room, room);
        return !homes.Any(home => Vector2.DistanceSquared(home.Footprint.Centre, p) < 3600 && home.Footprint.Overlaps(spot));
    }

    /// <summary>Car park, bins and a few trees behind the houses.</summary>
    private void Court(CityChunk chunk, Block block, ref Dice dice)
    {
        var outline = BlockBuilder.Corners(block.Outline);
        var frame = BlockBuilder.Along(outline);
        var homes = Homes(chunk, block);
        var row = 0;
        for (var z = -42f; z < 42; z += 8.5f, row++)
        for (var x = -60f; x < 60; x += 2.7f)
        {
            var p = Flat(frame.At(x, 0, z));
            if (!Polygon.Contains(outline, p) || Polygon.Distance(outline, p) < 12 || !IsFree(p, 3.2f, homes))
                continue;
            // Rows repeat in threes: cars facing ahead, cars facing back, then a strip for trees
            // and bins.
            if (row % 3 == 2)
            {
                if ((int)(x / 2.7f) % 3 == 0)
                    chunk.Tree(frame.At(x, StreetSurface.KerbHeight, z), dice.Pick(chunk.Style.Trees), ref dice, .8f);
                else if (dice.Chance(.06f))
                    chunk.Add("Dumpster", frame.At(x, StreetSurface.KerbHeight, z), frame.Forward);
                continue;
            }
            // The line lies about 1.35 to the side, half a bay, so it marks the bay's edge and not
            // its middle.
            chunk.MarksBuilder.Patch("Marking", frame, x - 1.4f, x - 1.3f, z - 2.5f, z + 2.5f, .13f + RoadMarkings.Lift);
            if (dice.Chance(.45f))
                chunk.ParkedCars.Add(new ParkedCar(frame.At(x, StreetSurface.KerbHeight, z), frame.Ahead * (row % 3 == 0 ? 1 : -1), dice.Next()));
        }
    }

    private void Plaza(CityChunk chunk, Block block, ref Dice dice)
    {
        var centre = Up(block.Centre, StreetSurface.KerbHeight);
        var outline = BlockBuilder.Corners(block.Outline);
        // The frame keeps the block's direction but starts at the centre at kerb height, so At(x,
        // 0, z) lies on the paving.
        var frame = BlockBuilder.Along(outline) with { Origin = centre };
        chunk.Add("Fountain", centre, Vector2.UnitY);
        // A pattern in the paving leads to the fountain.
        for (var ring = 0; ring < 3; ring++)
        for (var i = 0; i < 32; i++)
        {
            float a = i * MathF.Tau / 32,
                b = (i + 1) * MathF.Tau / 32,
                r = 7 + ring * 4.5f;
            Vector3 On(float angle, float radius) => centre + new Vector3(MathF.Cos(angle) * radius, .012f, MathF.Sin(angle) * radius);
            // Rings start at radii 7, 11.5 and 16, each .9 wide and lifted .012 so that they don't
            // flicker against the paving.
            chunk.GroundBuilder.Quad(ring % 2 == 0 ? "Forecourt" : "Kerb", On(b, r + .9f), On(a, r + .9f), On(a, r), On(b, r));
        }
        // The grid keeps 4 m from the edge, so trees stand in a band from 4 to 9 m and furniture
        // further in.
        foreach (var (x, z) in Grid(outline, frame, 7.6f, 4))
        {
            var p = frame.At(x, 0, z);
            var toEdge = Polygon.Distance(outline, Flat(p));
            var toCentre = Vector3.Distance(p, centre);
            if (toCentre < 10)
                continue;
            if (toEdge < 9)
            {
                chunk.Add("TreeGrate", p, frame.Forward);
                chunk.Tree(p, chunk.Style.Ornament, ref dice, .85f);
            }
            else if (dice.Chance(.34f))
                chunk.Add(
                    dice.Pick(new[] { "CafeTable", "CafeTable", "Bench", "FlowerBed", "Planter" }),
                    p,
                    dice.Chance(.5f) ? frame.Forward : new Vector2(-frame.Forward.Y, frame.Forward.X)
                );
            if (dice.Chance(.12f))
                chunk.Lantern(p + frame.Right * 3);
        }
        foreach (var side in new[] { -1, 1 })
            chunk.Add("Kiosk", frame.At(side * 13, 0, side * 4), new Vector2(-frame.Right.X, -frame.Right.Z) * -side);
        for (var i = -1; i <= 1; i++)
            chunk.Add("FlagPole", frame.At(i * 4, 0, -13), frame.Forward);
    }

    /// <summary>
    /// Draws an oval pond, a ring path and four ways out to the block's edge, then furniture, then
    /// random trees wherever these leave room.
    /// </summary>
    private void Park(CityChunk chunk, Block block, ref Dice dice)
    {
        var centre = Up(block.Centre, StreetSurface.KerbHeight + .012f);
        var ground = chunk.GroundBuilder;
        // All sizes follow from the room round the centre, at most 45. That gives a pond radius of
        // 18 and a path radius of 35.1.
        var reach = MathF.Min(Polygon.Distance(block.Outline, block.Centre), 45);
        float pond = reach * .40f,
            path = reach * .78f;
        // Ovals are 1.25 times longer in x. The path's middle line reaches .78 * 1.25 = .975 of
        // reach there, so it still fits.
        Vector3 On(float angle, float r, float up = 0) => centre + new Vector3(MathF.Cos(angle) * r * 1.25f, up, MathF.Sin(angle) * r);
        const int sides = 48;
        for (var i = 0; i < sides; i++)
        {
            float a = i * MathF.Tau / sides,
                b = (i + 1) * MathF.Tau / sides;
            // Water is lifted .02 and its rim .06, so that each shows above the layer beneath it.
            ground.Triangle("Water", centre + new Vector3(0, .02f, 0), On(b, pond, .02f), On(a, pond, .02f));
            ground.Quad("Kerb", On(b, pond + .5f, .06f), On(a, pond + .5f, .06f), On(a, pond, .06f), On(b, pond, .06f));
            ground.Quad("Path", On(b, path + 1.5f), On(a, path + 1.5f), On(a, path - 1.5f), On(b, path - 1.5f));
        }
        for (var i = 0; i < 4; i++)
        {
            var angle = MathF.PI / 4 + i * MathF.PI / 2;
            var way = new Frame(centre, new Vector2(MathF.Cos(angle), MathF.Sin(angle)));
            var end = path;
            // Lengthens the way by 1 m as long as the next metre is still inside the block, so it
            // stops just short of the edge.
            while (Polygon.Contains(block.Outline, Flat(way.At(0, 0, end + 1))))
                end += 1;
            ground.Patch("Path", way, -1.5f, 1.5f, path, end, .004f);
        }
        for (var i = 0; i < 14; i++)
        {
            var angle = i * MathF.Tau / 14;
            var outwards = new Vector2(MathF.Cos(angle), MathF.Sin(angle));
            chunk.Tree(On(angle, path - 3.2f), chunk.Style.Ornament, ref dice, 1);
            if (i % 2 == 0)
                chunk.Add("Bench", On(angle + .2f, path + 2.3f), outwards);
            else
                chunk.Lantern(On(angle + .2f, path + 2.2f));
        }
        foreach (
            var (thing, place, room) in new[]
            {
                ("Pavilion", On(0, path + 9), 5f),
                ("Swing", On(MathF.PI, path + 8), 2),
                ("PicnicTable", On(2.2f, path + 6), 2),
            }
        )
            if (Polygon.Contains(block.Outline, Flat(place)) && Polygon.Distance(block.Outline, Flat(place)) > room)
                chunk.Add(thing, place, thing == "PicnicTable" ? Vector2.UnitX : Vector2.UnitY);
        var homes = Homes(chunk, block);
        foreach (var p in Spots(block, (int)(block.Area / 90), 3, ref dice))
        {
            // Undoes the stretch in x, so that the oval path can be tested as a circle.
            var d = (p - block.Centre) / new Vector2(1.25f, 1);
            // Counts in quarter turns, shifted by half of one: 45 degrees gives .5 - .5 = 0 and
            // 135 gives 1, so whole numbers mean the four ways. Below, the offset is multiplied by
            // the distance, which keeps the cleared strip from widening outwards.
            var angle = MathF.Atan2(d.Y, d.X) / (MathF.PI / 2) - .5f;
            if (
                d.Length() < path + 4
                || MathF.Abs(angle - MathF.Round(angle)) * d.Length() < 4
                || !IsFree(p, 2, homes)
                || Vector2.Distance(p, Flat(On(0, path + 9))) < 8
                || Vector2.Distance(p, Flat(On(MathF.PI, path + 8))) < 8
            )
                continue;
            if (dice.Chance(.2f))
                chunk.Add("Bush", Up(p, StreetSurface.KerbHeight), Vector2.UnitY);
            else
                chunk.Tree(Up(p, StreetSurface.KerbHeight), dice.Pick(chunk.Style.AllTrees), ref dice, 1.1f);
        }
    }

    /// <summary>
    /// Goes along the block in z and gives each side a chance of .42 for a boat at every step.
    /// </summary>
    private static void River(CityChunk chunk, Block block, ref Dice dice)
    {
        var (low, high) = block.Bounds;
        for (var z = low.Y + 16; z < high.Y - 14; z += dice.Between(14, 30))
            foreach (var side in new[] { -1, 1 })
            {
                if (!dice.Chance(.42f))
                    continue;
                // From the bank inwards, to where a boat has room.
                for (var aside = 40; aside > -40; aside--)
                {
                    var p = new Vector2(block.Centre.X + side * aside, z);
                    if (!Polygon.Contains(block.Outline, p) || Polygon.Distance(block.Outline, p) < 2.6f)
                        continue;
                    chunk.Add("Boat", Up(p, BlockGround.WaterLevel + .1f), dice.Chance(.5f) ? Vector2.UnitY : -Vector2.UnitY);
                    break;
                }
            }
    }

    /// <summary>
    /// Throws count * 2 places into the block's bounding box and keeps those inside the outline by
    /// more than the margin. The result can hold anything from none to twice the count. All throws
    /// are made before a caller draws again.
    /// </summary>
    private static List<Vector2> Spots(Block block, int count, float margin, ref Dice dice)
    {
        var (low, high) = block.Bounds;
        var spots = new List<Vector2>();
        for (var i = 0; i < count * 2; i++)
        {
            var p = new Vector2(dice.Between(low.X, high.X), dice.Between(low.Y, high.Y));
            if (Polygon.Contains(block.Outline, p) && Polygon.Distance(block.Outline, p) > margin)
                spots.Add(p);
        }
        return spots;
    }

    /// <summary>
    /// Gives places in the frame's own coordinates, up to 9 steps each way from its origin, and
    /// only those inside the outline by more than the margin.
    /// </summary>
    private static IEnumerable<(float X, float Z)> Grid(List<Vector2> outline, Frame frame, float step, float margin)
    {
        for (var x = -9 * step; x <= 9 * step; x += step)
        for (var z = -9 * step; z <= 9 * step; z += step)
            if (Flat(frame.At(x, 0, z)) is var p && Polygon.Contains(outline, p) && Polygon.Distance(outline, p) > margin)
                yield return (x, z);
    }
}
