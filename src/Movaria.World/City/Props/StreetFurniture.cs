/*
 * Furnishes one street of a city chunk. Dress walks both kerbs in fixed steps to place lamps,
 * trees, bollards and kerbside things, then hands the road to helpers for lanes, medians, shelters
 * and signs. IsFree is asked before a place at the kerb, wall or shelter is used; signs, medians
 * and cords are placed without it. One Dice, passed by ref to the helpers that draw, supplies the
 * random choices, so the order of draws is part of the result. Sideways offsets are multiplied by
 * side (-1 or 1), which lets one formula serve both sides.
 */
using Movaria.City.Plan;
using Movaria.Rendering.Materials;
using Movaria.Roads.Description;
using Movaria.Roads.Geometry;
using Movaria.Roads.Network;

namespace Movaria.City.Props;

/// <summary>Trees, lamps and everything else that stands along a street.</summary>
internal sealed class StreetFurniture(CityPlan plan)
{
    private const float Spacing = 8.6f; // every third place is a lamp, the others are trees

    /// <summary>Metres before traffic lights.</summary>
    private const float SightOfLights = 32;

    private static readonly string[] AmericanKerb = ["Bin", "Hydrant", "Meter", "Mailbox", "NewsBox"],
        QuebecKerb = ["Bin", "Hydrant", "Meter", "RedMailbox", "NewsBox"],
        EuropeanKerb = ["Bin", "Letterbox", "Meter", "NewsBox"];
    private static readonly string[] AtWall = ["Bench", "Planter", "CafeTable", "CafeTable", "Planter"];

    private readonly string[] _atKerb = plan.Map.Signs switch
    {
        SignCustom.European => EuropeanKerb,
        SignCustom.Quebec => QuebecKerb,
        _ => AmericanKerb,
    };

    public void Dress(CityChunk chunk, RoadShape road, IReadOnlyList<ParkingBay> bays)
    {
        // The seed depends on the section number alone, so a rebuilt street looks the same. An
        // added or removed draw shifts those after it and changes the rest of the street.
        var dice = new Dice(road.Section.Number * 31 + 7);
        var k = road.Kind;
        // One species a street, as planted.
        var trees = chunk.Style;
        // The length of the name picks the tree: 11 letters with 4 trees give index 3, and a road
        // without a name gets index 0. Trees must not be empty here, as the remainder by zero
        // would throw.
        var species = k.Style == RoadStyle.Boulevard ? trees.Ornament : trees.Trees[(road.Road.Name ?? "").Length % trees.Trees.Length];
        if (HasTrees(k) && !road.Road.Bridge)
            FallenLeaves.Along(chunk, road, species);
        for (var side = -1; side <= 1; side += 2)
        {
            var use = plan.UseAt(Ground.Flat(road.Place(road.Length / 2, road.Back(side) + side * 6)));
            // The different starts of i stagger the lamps: the first place for one is at 5 m on
            // side 1 and at 22.2 m on side -1. Roads of 9 m or less get no places.
            for (var (s, i) = (5f, side > 0 ? 0 : 1); s < road.Length - 4; s += Spacing, i++)
            {
                var at = road.Place(s, road.Kerb(side) + side * .72f) + Place.Kerb;
                // Skipping a place drops its kerb group and wall piece too, but i still advances,
                // so the lamps keep their rhythm.
                if (!IsFree(road, s, at))
                    continue;
                var direction = road.Direction(s);
                // Lamp arms reach from the pavement over the road.
                var across = new Vector2(direction.Y, -direction.X) * -side;
                // A tree place that stays empty, by chance or because of traffic lights, falls
                // through to the bollard test. On cobbles without trees 60% of these places get a
                // bollard; with trees and no lights near, about 7% (.12 * .6).
                if (i % 3 == 0)
                    Lamp(chunk, road, at, across);
                else if (!road.Road.Bridge && HasTrees(k) && dice.Chance(.88f) && !HidesLights(road, s, side, species))
                {
                    if (k.Pavement >= 3.4f)
                        chunk.Add("TreeGrate", at, direction);
                    chunk.Tree(
                        at,
                        species,
                        ref dice,
                        k.Style switch
                        {
                            RoadStyle.Avenue => 1.1f,
                            RoadStyle.Boulevard => 1,
                            _ => .85f,
                        },
                        across
                    );
                }
                else if (road.Road.Cobbled && dice.Chance(.6f))
                    chunk.Add("Bollard", at, direction);
                if (k.Style is RoadStyle.Lane or RoadStyle.Works || road.Road.Bridge)
                    continue;
                // Halfway to the next lamp or tree. A free place gets a rack in 5% of cases and a
                // group in about 34% (.95 * .36). In a group count also sets the offset: starting
                // from 3, things stand at 1.1, 0 and -1.1 m along the street.
                var between = road.Place(s + Spacing * .5f, road.Kerb(side) + side * .5f) + Place.Kerb;
                // Such things stand together, as people need them.
                if (dice.Chance(.05f) && IsFree(road, s + Spacing * .5f, between))
                    chunk.Add("BikeRack", between, -across);
                else if (dice.Chance(.36f) && IsFree(road, s + Spacing * .5f, between))
                    for (var (first, count) = (dice.Below(_atKerb.Length), dice.Whole(1, 3)); count > 0; count--)
                        chunk.Add(
                            _atKerb[(first + count) % _atKerb.Length],
                            between + new Vector3(direction.X, 0, direction.Y) * (1.1f * (count - 2)),
                            -across
                        );
                // The pavement and the chance apply to all three land uses, because the whole
                // pattern binds before &&.
                if (use is LandUse.Midtown or LandUse.Business or LandUse.OldTown && k.Pavement > 3.3f && dice.Chance(.45f))
                {
                    var wall = road.Place(s + 3, road.Back(side) - side * .75f) + Place.Kerb;
                    if (IsFree(road, s + 3, wall))
                        chunk.Add(dice.Pick(AtWall), wall, across);
                }
            }
        }
        if (k.Style == RoadStyle.Lane && chunk.Style.HasSunshades)
            Sunshades(chunk, road, ref dice);
        else if (k.Style == RoadStyle.Lane)
            Strings(chunk, road, ref dice);
        if (k.Median >= 2)
            Median(chunk, road, ref dice);
        if (k.Style == RoadStyle.Avenue && road.Length > 60)
            Shelters(chunk, road);
        // Bays are the last to draw, so a changed list of them leaves the trees and furniture as
        // they were.
        foreach (var bay in bays)
            if (dice.Chance(.56f))
                chunk.ParkedCars.Add(new ParkedCar(bay.Position, new Vector3(bay.Heading.X, 0, bay.Heading.Y), dice.Next()));
        // share is a fraction of the length, and each sign stands 3 m before the crossing for its
        // own drivers: at half of 100 m, at 47 m and 53 m.
        foreach (var share in road.Road.Crossings)
        foreach (var side in new[] { -1, 1 })
            Sign(chunk, road, "Sign" + SignFace.Crossing, share * road.Length - side * 3, side);
        Limits(chunk, road);
    }

    /// <summary>
    /// The pavement of at least 3 is asked of all four styles, not just of Residential, since
    /// &amp;&amp; comes after the whole pattern.
    /// </summary>
    private static bool HasTrees(RoadKind k) =>
        k.Style is RoadStyle.Avenue or RoadStyle.Boulevard or RoadStyle.Street or RoadStyle.Residential && k.Pavement >= 3;

    /// <summary>Whether a tree here would hide the traffic lights from drivers who come towards them, because its crown is low.</summary>
    private static bool HidesLights(RoadShape road, float s, int side, int species)
    {
        // Side 1 drives towards the road's end and side -1 towards its start, so the distance left
        // is Length - s or s.
        if ((TreeKind)species is not (TreeKind.Cherry or TreeKind.Olive) || (side > 0 ? road.Length - s : s) > SightOfLights)
            return false;
        // Only the first lane of the direction is looked up. Without a lane or an end the chain
        // gives null, which == true turns into false.
        var lane = (side > 0 ? road.Section.Forward : road.Section.Backward).FirstOrDefault();
        return lane?.End?.Arms.Any(arm => arm.Regulation == Regulation.Lights && arm.Incoming.Contains(lane)) == true;
    }

    private bool IsFree(RoadShape road, float s, Vector3 at)
    {
        if (road.IsInTunnel(s, margin: 3))
            return false;
        foreach (var share in road.Road.Crossings)
            if (MathF.Abs(share * road.Length - s) < 3.5f)
                return false;
        foreach (var lot in plan.Services)
            if (lot.IsDrive(at))
                return false;
        foreach (var line in plan.Elevated)
            if (line.IsAbove(Ground.Flat(at), margin: 2.2f))
                return false;
        foreach (var strip in plan.Strips)
            if (strip.IsDrive(at))
                return false;
        // At is measured along the crossed section, so it is compared with s only when that
        // section is this one.
        foreach (var railway in plan.Network.Railways)
        foreach (var crossing in railway.Crossings)
            if (crossing.Road == road.Section && MathF.Abs(crossing.At - s) < 9)
                return false;
        return !plan.IsByMotorway(Ground.Flat(at), margin: 4);
    }

    private static void Lamp(CityChunk chunk, RoadShape road, Vector3 at, Vector2 across)
    {
        var isOld = road.Road.Cobbled || road.Kind.Style is RoadStyle.Boulevard || road.Kind is { Style: RoadStyle.Residential, HasParking: true };
        if (isOld)
            chunk.Lantern(at);
        else
            chunk.Lamp(at, across, (road.Kind.Style == RoadStyle.Avenue ? Place.Cool : Place.Warm) * 2.1f, range: 18);
    }

    private static void Median(CityChunk chunk, RoadShape road, ref Dice dice)
    {
        foreach (var (from, to) in Surfaces.StreetSurface.Medians(road))
            for (var s = from + 4; s < to - 3; s += 7.5f)
            {
                chunk.Add("FlowerBed", road.Place(s, 0) + Place.Kerb, road.Direction(s));
                // s grows by 7.5, so the whole part goes up by one a bed and every second bed gets
                // a tree: from 0, beds at 4, 11.5 and 19 give 0, 1 and 2.
                if ((int)(s / 7.5f) % 2 == 0)
                    chunk.Tree(road.Place(s + 3.4f, 0) + Place.Kerb, chunk.Style.Ornament, ref dice, .62f);
            }
    }

    /// <summary>Sails of cloth from house to house keep the sun out.</summary>
    private static void Sunshades(CityChunk chunk, RoadShape road, ref Dice dice)
    {
        var mesh = chunk.SolidBuilder;
        for (var s = 4f; s + 5 < road.Length; s += 7)
        {
            mesh.Tint = dice.Pick(new[] { new Vector3(.93f, .88f, .76f), new Vector3(.9f, .62f, .36f), new Vector3(.95f, .94f, .9f) });
            float left = road.Back(-1) - .1f,
                right = road.Back(1) + .1f,
                from = s,
                drop = dice.Between(.5f, 1.1f);
            const int folds = 4;
            // i runs across the lane and z along it. The sine is 0 at both houses and 1 between
            // them, so the edges hang at 6.6 m and the middle lower by drop.
            Vector3 P(int i, float z) =>
                road.Place(from + z, float.Lerp(left, right, i / (float)folds)) + new Vector3(0, 6.6f - drop * MathF.Sin(i * MathF.PI / folds), 0);
            for (var i = 0; i < folds; i++)
            {
                // Both windings are drawn, so that the cloth shows from above and from below.
                mesh.Quad("Fabric", P(i, 0), P(i, 5), P(i + 1, 5), P(i + 1, 0));
                mesh.Quad("Fabric", P(i + 1, 0), P(i + 1, 5), P(i, 5), P(i, 0));
            }
        }
        // The builder belongs to the chunk and keeps its tint, which would colour whatever is
        // added next.
        mesh.Tint = Vector3.One;
    }

    /// <summary>Small lights on cords from house to house, and tubs of flowers below them.</summary>
    private static void Strings(CityChunk chunk, RoadShape road, ref Dice dice)
    {
        var mesh = chunk.SolidBuilder;
        for (var s = 5f; s < road.Length - 4; s += 9)
        {
            float left = road.Back(-1) - .1f,
                right = road.Back(1) + .1f,
                skew = dice.Between(-2.5f, 2.5f);
            // The cord sags most at t = .5, by 3.2 * .25 = .8 m to a height of 4.8 m. skew moves
            // its ends half each way along the lane.
            Vector3 On(float t) => road.Place(s + skew * (t - .5f), float.Lerp(left, right, t)) + new Vector3(0, 5.6f - 3.2f * t * (1 - t), 0);
            const int bulbs = 12;
            for (var i = 0; i < bulbs; i++)
            {
                mesh.Tint = new Vector3(.03f);
                mesh.Tube("PaintedMetal", On(i / (float)bulbs), On((i + 1f) / bulbs), .012f, .012f, 3, cap: false);
                mesh.Tint = Vector3.One;
                if (i > 0)
                    mesh.Tube("LampGlow", On(i / (float)bulbs) - new Vector3(0, .13f, 0), On(i / (float)bulbs), .055f, .03f, 5);
            }
            chunk.Lamps.Add(new StreetLamp(On(.5f), Place.Warm * .35f, 11));
            var side = dice.Chance(.5f) ? 1 : -1;
            if (dice.Chance(.7f))
                chunk.Add("Tub", road.Place(s + 2, road.Back(side) - side * .35f) + Place.Kerb, road.Direction(s));
        }
    }

    private void Shelters(CityChunk chunk, RoadShape road)
    {
        // Each shelter lies past the middle for its side's traffic: on 100 m, at 62 m on side 1
        // and at 38 m on side -1.
        var s = road.Length * .62f;
        foreach (var side in new[] { 1, -1 })
        {
            var at = road.Place(side > 0 ? s : road.Length - s, road.Back(side) - side * 1.35f) + Place.Kerb;
            var d = road.Direction(s);
            if (!IsFree(road, s, at))
                continue;
            var front = new Vector2(d.Y, -d.X) * side;
            var along = new Vector3(d.X, 0, d.Y);
            chunk.Add("Shelter", at, front);
            chunk.Add("Bin", at + along * 3, front);
            chunk.Add("NewsBox", at - along * 3, front);
        }
    }

    /// <param name="side">1 for drivers along the road, -1 for those against it.</param>
    private static void Sign(CityChunk chunk, RoadShape road, string sign, float s, int side) =>
        chunk.Add(sign, road.Place(s, road.Kerb(side) + side * .42f) + Place.Kerb, road.Direction(s) * side);

    private void Limits(CityChunk chunk, RoadShape road)
    {
        var limit = (int)(road.Road.Speed ?? road.Kind.Speed);
        if (road.Length < 45 || Place.LimitSign(plan.Map.Signs, limit) is not { } sign)
            return;
        // A limit of 50 is signed only on sections whose number divides by 3 or where EntersTown
        // holds; other limits are signed for both directions, 13 m after their drivers' start.
        // EntersTown needs a first lane with a Start, so a direction without lanes gives false.
        foreach (var side in new[] { 1, -1 })
            if (limit != 50 || road.Section.Number % 3 == 0 || EntersTown(side))
                Sign(chunk, road, sign, side > 0 ? 13 : road.Length - 13, side);

        // In Europe the town's board says it already.
        bool EntersTown(int side) =>
            plan.Map.Signs != SignCustom.European
            && (side > 0 ? road.Section.Forward : road.Section.Backward) is [{ Start: { } edge }, ..]
            && edge.Arms.Exists(arm => arm.Road.Kind is { IsOpen: true, IsMotorway: false });
    }
}
