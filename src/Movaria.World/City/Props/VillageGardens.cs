/*
 * Lines one side of a street with gardens, panel by panel. Dress asks IsFree about each panel,
 * lays the grass, and then lets dice choose a hedge, a fence or nothing, and perhaps a bush or a
 * tree behind. The dice are seeded from the street's number, the panel and the side, so the result
 * doesn't depend on what was built before. Hedges are built into the chunk's mesh, but a fence is
 * a placed copy of the model that AddTo registers.
 */
using Movaria.City.Landscape.Land;
using Movaria.City.Plan;
using Movaria.City.Surfaces;
using Movaria.Rendering.Meshes;
using Movaria.Roads.Description;
using Movaria.Roads.Geometry;

namespace Movaria.City.Props;

/// <summary>Where a village or a town ends behind a pavement: hedges and fences with shrubs and trees behind them, and tufts of grass.</summary>
internal static class VillageGardens
{
    /// <summary>From the back of the pavement outwards; beyond the shelf the ground falls to the land.</summary>
    private const float Enclosure = 1.7f,
        Shrubs = 3.9f,
        Trees = 4.8f,
        Fall = .5f;

    private const float Panel = 3.4f,
        HedgeWidth = .7f;

    /// <summary>A garden's width in panels. The last one is left open.</summary>
    private const int Garden = 6;

    /// <summary>
    /// The side is 1 or -1. The map must have its Land, or this throws. A quay gets nothing, a
    /// desert only the grass.
    /// </summary>
    public static void Dress(CityChunk chunk, RoadShape street, int side, CityPlan plan, LandPaint paint)
    {
        var cover = plan.Map.Land!.Cover;
        if (cover == LandCover.Quay)
            return;
        var trees = LandPaint.TreesOf(cover);
        // Only whole panels are built: a street 20 long gets five, up to 17, and the rest stays
        // bare.
        for (var i = 0; (i + 1) * Panel < street.Length; i++)
        {
            var (from, to) = (i * Panel, (i + 1) * Panel);
            if (!IsFree(street, (from + to) / 2, side, plan))
                continue;
            VergeGrass.Build(chunk.MarksBuilder, plan, paint, street, from, to, side);
            if (cover == LandCover.Desert)
                continue;
            // The whole-number division gives six panels in a row the same seed, hence the same
            // kind and height: together they read as one garden. Panels 0 to 4 are enclosed and 5
            // is the gap.
            var garden = new Dice(street.Section.Number * 131 + i / Garden * 2 + side);
            var (kind, height) = (garden.Next(), garden.Between(.9f, 1.35f));
            // A second seed, changing with each panel, keeps the plants from repeating within a
            // garden.
            var dice = new Dice(street.Section.Number * 977 + i * 2 + side);
            if (i % Garden != Garden - 1 && kind < .48f)
                Hedge(chunk.SolidBuilder, street, from, to, side, height);
            else if (i % Garden != Garden - 1 && kind < .92f)
                Fence(chunk, street, from, to, side);
            var along = dice.Between(from, to);
            if (dice.Chance(.34f))
                chunk.Add("Bush", Beside(street, along, side, Shrubs) - Vector3.UnitY * Fall, street.Direction(along));
            else if (dice.Chance(.24f))
                chunk.Tree(Beside(street, along, side, Trees) - Vector3.UnitY * Fall, (int)dice.Pick(trees), ref dice, .72f, street.Direction(along));
        }
    }

    /// <summary>
    /// Multiplying by side turns room outwards on either side: 1.7 becomes +1.7 or -1.7 across the
    /// street.
    /// </summary>
    private static Vector3 Beside(RoadShape street, float along, int side, float room) =>
        street.Place(along, street.Back(side) + side * room) + Place.Kerb;

    /// <summary>
    /// Tests a single point, at shrub distance behind the middle of the panel; for panel 2, from
    /// 6.8 to 10.2, that is at 8.5. The margins therefore have to cover the panel's ends as well.
    /// </summary>
    private static bool IsFree(RoadShape street, float along, int side, CityPlan plan)
    {
        const float besideRails = 7,
            besideRoads = 9,
            besideWater = 8,
            besideSites = 20;
        if (street.IsInTunnel(along, 6) || plan.IsRaised(street, along))
            return false;
        var place = Beside(street, along, side, Shrubs);
        var p = Ground.Flat(place);
        if (plan.IsInTown(p, 0) || plan.IsOnPasture(p) || plan.IsByLandmark(p, 4) || plan.IsByMotorway(p, 8) || plan.ToWater(p) < besideWater)
            return false;
        if (plan.IsByTrack(p, besideRails))
            return false;
        foreach (var lot in plan.Services)
            if (lot.Contains(p, 4))
                return false;
        foreach (var strip in plan.Strips)
            if (strip.Contains(p, 4))
                return false;
        foreach (var site in plan.Map.Sites)
            if (Vector2.Distance(p, new(site.X, site.Z)) < besideSites)
                return false;
        // Other streets have pavements, too.
        foreach (var near in plan.Network.Index.Near(place, besideRoads))
            if (near.Lane.Road != street.Section)
                return false;
        return true;
    }

    /// <summary>
    /// The box runs straight from one end to the other and starts .4 below the foot, to stay in the
    /// ground where the street falls a little.
    /// </summary>
    private static void Hedge(MeshBuilder mesh, RoadShape street, float from, float to, int side, float height)
    {
        Vector3 foot = Beside(street, from, side, Enclosure),
            way = Beside(street, to, side, Enclosure) - foot;
        mesh.Box(
            "Hedge",
            new Frame(foot, Vector2.Normalize(Ground.Flat(way))),
            new Vector3(-HedgeWidth / 2, -.4f, 0),
            new Vector3(HedgeWidth / 2, height, way.Length())
        );
    }

    private static void Fence(CityChunk chunk, RoadShape street, float from, float to, int side)
    {
        // Divided by Panel, way is the step for one metre of the model. On the outside of a bend,
        // where the ends may lie 3.74 apart, it is 1.1 long and stretches the fence to meet the
        // next one.
        Vector3 foot = Beside(street, from, side, Enclosure) - Vector3.UnitY * .08f,
            way = (Beside(street, to, side, Enclosure) - Vector3.UnitY * .08f - foot) / Panel;
        chunk.Panel("GardenFence", foot, way);
    }

    /// <summary>
    /// The key must be the name used in Fence, and the model must run along z from 0 to Panel. It
    /// has one post, at its start; the next panel brings the following one.
    /// </summary>
    public static void AddTo(Dictionary<string, MeshData[]> models)
    {
        const float spacing = Panel / 14,
            half = .05f;
        var fence = new MeshBuilder { Tint = new Vector3(.64f, .77f, .93f) };
        fence.Box("Wood", Frame.Identity, new Vector3(-.05f, -.4f, -.05f), new Vector3(.05f, 1.02f, .05f));
        foreach (var height in new[] { .3f, .74f })
            fence.Box("Wood", Frame.Identity, new Vector3(-.02f, height, 0), new Vector3(.02f, height + .07f, Panel));
        // Thin boards: two faces each are enough.
        for (var z = spacing / 2; z < Panel; z += spacing)
            foreach (var x in new[] { -.035f, .035f })
            {
                // The sign of x swaps the two ends, so that the faces look away from each other.
                Vector3 a = new(x, .06f, z - half * MathF.Sign(x)),
                    b = new(x, .06f, z + half * MathF.Sign(x)),
                    up = new(0, .88f, 0);
                fence.Quad("Wood", a, a + up, b + up, b);
            }
        models["GardenFence"] = [fence.Mesh];
    }
}
