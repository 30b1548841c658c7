/*
 * Dresses the verges of a road, span by span, and builds three of the models that stand there.
 * Dress takes a span in metres along the road, with its start included and its end not, and passes
 * it to the helpers for limits, poles and fences. These test a spot with IsFree or IsByOtherRoad
 * and turn it into a position with Beside. Places are worked out along the whole road rather than
 * from the span's start, so neighbouring spans fit together. AddTo supplies the models under the
 * names used here.
 */
using Movaria.City.Landscape.Land;
using Movaria.City.Plan;
using Movaria.Rendering.Materials;
using Movaria.Roads.Description;
using Movaria.Roads.Geometry;

namespace Movaria.City.Props;

/// <summary>What stands beside a country road: marker posts or power poles, limits, and trees where the description plants them.</summary>
internal static class OpenFurniture
{
    /// <summary>
    /// FencePanel is both the step between panels and the length of the modelled rails; PoleHeight
    /// sets both the pole's model and the height of its wires.
    /// </summary>
    private const float BesideRails = 4,
        FencePanel = 3.4f,
        PostSpacing = 50,
        PoleSpacing = 46,
        PoleHeight = 8.6f,
        TreeSpacing = 13;

    public static void Dress(CityChunk chunk, RoadShape road, float from, float to, CityPlan plan)
    {
        var k = road.Kind;
        if (k.Style is RoadStyle.Circuit)
            return;
        // Limits come before the test for a country road, so other styles except circuits get
        // signs too.
        Limits(chunk, road, from, to, plan);
        if (k.Style != RoadStyle.Country)
            return;
        var isEuropean = plan.Map.Signs == SignCustom.European;
        for (var s = First(from, PostSpacing); isEuropean && s < to; s += PostSpacing)
            foreach (var side in new[] { -1, 1 })
                if (IsFree(road, s, side, 1.1f, plan))
                    chunk.Add("MarkerPost", Beside(road, s, side, 1.1f), road.Direction(s) * side);
        for (var s = First(from, PoleSpacing); !isEuropean && s < to; s += PoleSpacing)
            Pole(chunk, road, s, plan);
        Fences(chunk, road, from, to, plan);
        if (!road.Road.Trees)
            return;
        // Seeded by section and span, so a rebuilt span gets the same trees. The dice go on from
        // tree to tree, and a tree left out changes the look of those after it.
        var dice = new Dice(road.Section.Number * 17 + (int)from);
        var species = (int)LandPaint.TreesOf(plan.Map.Land?.Cover ?? LandCover.Meadow)[0];
        for (var s = First(from, TreeSpacing); s < to; s += TreeSpacing)
            foreach (var side in new[] { -1, 1 })
                if (s > 24 && s < road.Length - 24 && IsFree(road, s, side, 3.2f, plan))
                {
                    var d = road.Direction(s);
                    // The vector points from the tree back to the road. Passing it also makes
                    // Place.Tree leave out the fallen leaves.
                    chunk.Tree(Beside(road, s, side, 3.2f) - Vector3.UnitY * .15f, species, ref dice, 1, new Vector2(d.Y, -d.X) * -side);
                }
    }

    /// <summary>Pastures are fenced off, here on this side and there on that.</summary>
    private static void Fences(CityChunk chunk, RoadShape road, float from, float to, CityPlan plan)
    {
        const float stretch = 72,
            room = 4.1f;
        // This also leaves when the plan has no land.
        if (plan.Map.Land is not { Cover: not LandCover.Desert })
            return;
        for (var s = First(from, FencePanel); s < to; s += FencePanel)
            foreach (var side in new[] { -1, 1 })
            {
                // The seed depends on the side and the 72 m stretch, not on the panel, so the
                // panels of a stretch share one throw: s = 68 is in stretch 0, s = 74.8 in stretch
                // 1.
                if (!new Dice(road.Section.Number * 97 + (int)(s / stretch) * 2 + side).Chance(.42f))
                    continue;
                if (!IsFree(road, s, side, room, plan) || !IsFree(road, s + FencePanel, side, room, plan))
                    continue;
                // Divided by the panel's length, this is the way covered per metre. Panel makes it
                // the model's Z axis, so the rails end at the next foot even on a slope or bend.
                Vector3 foot = Beside(road, s, side, room) - Vector3.UnitY * .3f,
                    way = (Beside(road, s + FencePanel, side, room) - Vector3.UnitY * .3f - foot) / FencePanel;
                chunk.Panel("Fence", foot, way);
            }
    }

    /// <summary>
    /// The first multiple of the spacing at or after from: 100 with a spacing of 46 gives 138. A
    /// place on the border of two spans thus falls to the later one only.
    /// </summary>
    private static float First(float from, float spacing) => MathF.Ceiling(from / spacing) * spacing;

    private static Vector3 Beside(RoadShape road, float s, int side, float room) =>
        road.Place(s, road.Kerb(side) + side * room) - Vector3.UnitY * .08f;

    /// <summary>
    /// The first and last 12 m stay clear for junctions of any kind, so a road shorter than 24 m
    /// has no free spot.
    /// </summary>
    private static bool IsFree(RoadShape road, float s, int side, float room, CityPlan plan)
    {
        if (s < 12 || s > road.Length - 12 || plan.IsRaised(road, s) || road.IsInTunnel(s, 6))
            return false;
        var place = Beside(road, s, side, room);
        if (plan.IsOnPasture(Ground.Flat(place)))
            return false;
        if (plan.IsByTrack(Ground.Flat(place), BesideRails))
            return false;
        foreach (var lot in plan.Services)
            if (lot.IsDrive(place) || lot.Contains(Ground.Flat(place), 1))
                return false;
        return !IsByOtherRoad(road, place, plan);
    }

    /// <summary>
    /// The road's own lanes are near by nature, so only lanes of another section count.
    /// </summary>
    private static bool IsByOtherRoad(RoadShape road, Vector3 place, CityPlan plan, float reach = 2.6f)
    {
        foreach (var near in plan.Network.Index.Near(place, reach))
            if (near.Lane.Road != road.Section)
                return true;
        return false;
    }

    private static void Limits(CityChunk chunk, RoadShape road, float from, float to, CityPlan plan)
    {
        const float room = 1.3f,
            step = 15;
        // Null where the country has no sign for this number, and then none is placed. The road's
        // own speed goes before that of its kind.
        var limit = road.Road.NoLimit ? "Round" + RoundSign.LimitEnd : Place.LimitSign(plan.Map.Signs, (int)(road.Road.Speed ?? road.Kind.Speed));
        if (road.Length < 90 || limit is not { } sign)
            return;
        foreach (var side in road.Section.IsOneWay ? [1] : new[] { 1, -1 })
        {
            // Where the limit begins to count; beside a motorway there may be a ramp at first.
            var after = road.IsMotorway ? 30f : 5;
            // The search runs along the whole road, on a motorway at 30, 45, 60 and so on,
            // whatever the span. Neighbouring spans therefore agree on the spot, and the one that
            // contains it places the sign.
            while (after < road.Length - 30 && IsOnOtherRoad(After(after)))
                after += step;
            // The search may also have ended for want of road, so the spot is tested again.
            if (After(after) is var s && s >= from && s < to && !IsOnOtherRoad(s))
                chunk.Add(sign, Beside(road, s, side, room), road.Direction(s) * side);

            // Side -1 counts from the far end: 5 m on a road of 200 m is s = 195.
            float After(float metres) => side > 0 ? metres : road.Length - metres;

            bool IsOnOtherRoad(float s) => IsByOtherRoad(road, Beside(road, s, side, room), plan, reach: 4);
        }
    }

    /// <summary>A wooden pole with its wires to the next.</summary>
    private static void Pole(CityChunk chunk, RoadShape road, float s, CityPlan plan)
    {
        const float room = 7;
        if (!IsFree(road, s, -1, room, plan))
            return;
        var foot = Beside(road, s, -1, room) - Vector3.UnitY * .6f;
        chunk.Add("PowerPole", foot, road.Direction(s));
        // Wires belong to the pole they start from, even if the next one stands in another span.
        // If that spot is not free, no wires go on from here.
        if (!IsFree(road, s + PoleSpacing, -1, room, plan))
            return;
        var next = Beside(road, s + PoleSpacing, -1, room) - Vector3.UnitY * .6f;
        Frame here = new(foot, road.Direction(s)),
            there = new(next, road.Direction(s + PoleSpacing));
        var mesh = chunk.SolidBuilder;
        mesh.Tint = new Vector3(.05f);
        foreach (var x in new[] { -1f, 0, 1 })
        {
            const int pieces = 6;
            Vector3 On(int i)
            {
                var t = i / (float)pieces;
                // The sag is a parabola: zero at both poles, and 3.2 * .25 = .8 m halfway, at i =
                // 3.
                return Vector3.Lerp(here.At(x, PoleHeight + .1f, 0), there.At(x, PoleHeight + .1f, 0), t) - Vector3.UnitY * (3.2f * t * (1 - t));
            }
            for (var i = 0; i < pieces; i++)
                mesh.Wire(On(i), On(i + 1));
        }
        // The builder belongs to the chunk, so the dark tint must not reach what is built next.
        mesh.Tint = Vector3.One;
    }

    public static void AddTo(Dictionary<string, Rendering.Meshes.MeshData[]> models)
    {
        var post = new MeshBuilder { Tint = new Vector3(.92f) };
        post.Box("PaintedMetal", Frame.Identity, new Vector3(-.06f, 0, -.05f), new Vector3(.06f, 1, .05f));
        post.Tint = new Vector3(.02f);
        post.Box("PaintedMetal", Frame.Identity, new Vector3(-.065f, .68f, -.055f), new Vector3(.065f, .9f, .055f));
        post.Tint = new Vector3(.95f, .93f, .85f);
        // This strip stands 5 mm proud of the dark band, on the -Z face only. Dress turns the post
        // with its side, so the strip looks back along the road on side 1 and ahead on side -1.
        post.Box("PaintedMetal", Frame.Identity, new Vector3(-.02f, .71f, -.06f), new Vector3(.02f, .87f, -.05f));
        models["MarkerPost"] = [post.Mesh];

        var fence = new MeshBuilder { Tint = new Vector3(.55f, .68f, .85f) };
        // A panel has a post at its near end only; the next panel brings the other.
        fence.Tube("Wood", new Vector3(0, -.4f, 0), new Vector3(0, 1.25f, 0), .06f, .055f, 6);
        foreach (var height in new[] { .45f, .8f, 1.12f })
            fence.Box("Wood", Frame.Identity, new Vector3(-.02f, height - .05f, 0), new Vector3(.02f, height + .05f, FencePanel), bottom: true);
        models["Fence"] = [fence.Mesh];

        var pole = new MeshBuilder { Tint = new Vector3(.62f, .54f, .46f) };
        pole.Tube("Bark", Vector3.Zero, new Vector3(0, PoleHeight + .5f, 0), .16f, .11f, 7);
        pole.Box("Wood", Frame.Identity, new Vector3(-1.2f, PoleHeight - .2f, -.06f), new Vector3(1.2f, PoleHeight - .05f, .06f), bottom: true);
        pole.Tint = new Vector3(.55f, .62f, .6f);
        // The caps end at PoleHeight + .1, at the same three x where Pole hangs its wires.
        foreach (var x in new[] { -1f, 0, 1 })
            pole.Tube("PaintedMetal", new Vector3(x, PoleHeight - .05f, 0), new Vector3(x, PoleHeight + .1f, 0), .05f, .03f, 6);
        models["PowerPole"] = [pole.Mesh];
    }
}
