/*
 * Scatters sheds and container stacks over a works block by trial and error, then fences it. Build
 * draws random footprints in axes laid along the longest side, and keeps those that lie inside the
 * outline, are clear by BlockBuilder's rules and stand apart from the ones already taken. Fence
 * then follows the outline in short pieces, from which Spans leaves out the middle of each side.
 * The dice are seeded by the block's number, so the order of the draws determines the layout.
 */
using Movaria.City.Buildings;
using Movaria.City.Surfaces;
using Movaria.Roads.Description;
using static Movaria.Roads.Geometry.Ground;

namespace Movaria.City.Blocks;

/// <summary>Sheds, containers and lorry parks of the yards and the harbour.</summary>
internal sealed class WorksYard(BlockBuilder blocks)
{
    public void Build(CityChunk chunk, Block block, List<Vector2> outline)
    {
        var dice = new Dice(block.Number * 53 + 11);
        var frame = BlockBuilder.Along(outline);
        var taken = new List<Footprint>();
        var reach = outline.Max(p => Vector2.Distance(p, block.Centre));
        // Stops at 14 pieces or 700 tries, so a narrow or crowded yard just ends up with fewer.
        for (var attempt = 0; attempt < 700 && taken.Count < 14; attempt++)
        {
            var isStack = dice.Chance(block.Use == LandUse.Harbour ? .55f : .2f);
            // Only sheds draw their size, so a stack uses fewer numbers from the dice. A draw
            // added here changes everything placed after it.
            float wide = isStack ? 19 : dice.Between(24, 44),
                deep = isStack ? 26 : dice.Between(20, 32),
                x = dice.Between(-reach, reach),
                z = dice.Between(-reach, reach);
            var f = Footprint.Box(frame, x - wide / 2, x + wide / 2, z, z + deep + (isStack ? 0 : 8));
            // Keeps 4 m to the outline and 6 m between pieces.
            if (!BlockBuilder.Within(outline, f, 4) || !blocks.IsClear(f, 3) || taken.Exists(t => t.Overlaps(f.Grow(6))))
                continue;
            taken.Add(f);
            if (isStack)
            {
                var corner = frame with { Origin = frame.At(x - wide / 2, 0, z) };
                // Drawn once and used for both builders, so the near and the far view show the
                // same containers.
                var seed = dice.Whole(0, 99999);
                Works.Containers(chunk.FineBuilder, corner, 2, 7, seed);
                Works.Containers(chunk.CoarseBuilder, corner, 2, 7, seed);
                chunk.Colliders.Add(new BuildingCollider(f, 7));
                continue;
            }
            var site = frame with { Origin = frame.At(x, 0, z) };
            var height = Works.Shed(chunk.FineBuilder, chunk.CoarseBuilder, site, wide, deep, dice.Whole(0, 99999));
            // The collider takes just the walls, not the larger footprint reserved above.
            var walls = Footprint.Box(site, -wide / 2, wide / 2, 0, deep);
            chunk.Colliders.Add(new BuildingCollider(walls, height));
            chunk.Occlude(walls, height);
            // Bays in front of the gates.
            for (var bay = -wide / 2 + 3; bay < wide / 2 - 2; bay += 4.5f)
                chunk.MarksBuilder.Patch("MarkingYellow", site, bay - .07f, bay + .07f, -9, -1, .14f + RoadMarkings.Lift);
        }
        Fence(chunk.SolidBuilder, outline);
    }

    /// <summary>Short pieces, so that tracks and drives find a gap.</summary>
    private static IEnumerable<(float From, float To)> Spans(float length)
    {
        // Pieces of 6 m that keep at least 5 m from the middle on both sides. A side of 40 m gets
        // 1-7, 7-13 and 31-37, which leaves a gate from 13 to 31.
        for (var s = 1f; s + 6 < length; s += 6)
            if (s + 6 < length / 2 - 5 || s > length / 2 + 5)
                yield return (s, s + 6);
    }

    private void Fence(MeshBuilder mesh, List<Vector2> outline)
    {
        var line = Polygon.Inset(outline, .6f);
        for (var i = 0; i < line.Count; i++)
        {
            Vector2 a = line[i],
                b = line[(i + 1) % line.Count];
            var length = Vector2.Distance(a, b);
            // On a shorter side the gate would take nearly all of the fence.
            if (length < 30)
                continue;
            var run = (b - a) / length;
            // A gate in the middle of each side.
            foreach (var (from, to) in Spans(length))
            {
                var middle = a + run * (from + to) / 2;
                // The frame looks along the fence, so the piece's length is its depth and .6 m its
                // width. A blocked piece is left out alone and the others stay.
                if (!blocks.IsClear(Footprint.Box(new Frame(Up(middle, 0), run), -.3f, .3f, (from - to) / 2, (to - from) / 2), 1))
                    continue;
                mesh.Railing(Up(a + run * from, .1f), Up(a + run * to, .1f), height: 1.9f, panel: 1.28f);
            }
        }
    }
}
