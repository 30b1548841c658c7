/*
 * Builds a quay across the street from a block that has water behind that street. Build tries four
 * directions in turn and takes the first for which FindQuay returns a frame and a half width; a
 * block with none gets nothing. The second Build then lays yard, walls, rails and cranes in that
 * frame, where z runs from the town towards the water. It ends with Freighter, which moors a ship
 * alongside in a frame of its own.
 */
using Movaria.City.Blocks;
using Movaria.City.Buildings;
using Movaria.City.Plan;
using Movaria.City.Props;
using Movaria.Rendering.Materials;
using Movaria.Roads.Geometry;
using static Movaria.Roads.Geometry.Ground;

namespace Movaria.City.Landscape;

/// <summary>The quay on the far side of a harbour block's street, with cranes and a freighter.</summary>
internal static class Port
{
    private const float Deep = 15,
        Beyond = 7.5f; // metres past the block at either end: the grassy bank has to end behind the quay's wall

    public static void Build(CityChunk chunk, Block block, CityPlan plan)
    {
        foreach (var way in new[] { -Vector2.UnitY, Vector2.UnitX, -Vector2.UnitX, Vector2.UnitY })
            if (FindQuay(block, way, plan) is { } quay)
            {
                Build(chunk, quay.Frame, quay.Half, block.Number);
                return;
            }
    }

    /// <summary>From the block over the street to the town's limit, if there is water behind it.</summary>
    private static (Frame Frame, float Half)? FindQuay(Block block, Vector2 way, CityPlan plan)
    {
        const float widestStreet = 40;
        var (low, high) = block.Bounds;
        Vector2 half = (high - low) / 2,
            start = (low + high) / 2 + way * half;
        if (plan.Towns.FirstOrDefault(town => Polygon.Contains(town.Outline, start)) is not { } limit)
            return null;
        // Starts at the middle of the block's side and goes outwards in half-metre steps until it
        // leaves the town. A limit 14.2 m away gives 14.5; one not passed within 40 m gives no
        // quay.
        var street = 0f;
        while (Polygon.Contains(limit.Outline, start + way * street))
            if ((street += .5f) > widestStreet)
                return null;
        // Probes one point 27 m past the limit, about where the ship's middle will lie; above zero
        // means dry land. Cross picks the half extent that lies across the way: a block of 80 by
        // 60 m, left along its 80 m, gets 30 + 7.5 = 37.5.
        return plan.ToWater(start + way * (street + Deep + 12)) > 0
            ? null
            : (new Frame(Up(start + way * (street - .6f), 0), way), MathF.Abs(Ground.Cross(way, half)) + Beyond);
    }

    private static void Build(CityChunk chunk, Frame frame, float half, int seed)
    {
        var (ground, solid) = (chunk.GroundBuilder, chunk.SolidBuilder);
        ground.Patch("Yard", frame, -half, half, 0, Deep, .13f);
        // The yard is a flat patch at .13, so these walls give it its sides, from -7 up to .19
        // above it.
        solid.Box("Concrete", frame, new Vector3(-half, -7, Deep - .8f), new Vector3(half, .32f, Deep));
        foreach (var side in new[] { -half, half - .8f })
            solid.Box("Concrete", frame, new Vector3(side, -7, -1), new Vector3(side + .8f, .32f, Deep));
        // The cranes below stand at 7.4, midway between these rails: move them together.
        foreach (var z in new[] { 2.4f, 12.4f })
            solid.Box("Rail", frame, new Vector3(-half, .1f, z), new Vector3(half, .18f, z + .08f));
        for (var x = -half + 5; x < half; x += 12)
        {
            solid.Tint = new Vector3(.9f, .7f, .1f);
            solid.Tube("PaintedMetal", frame.At(x, .1f, Deep - 1.5f), frame.At(x, .7f, Deep - 1.5f), .22f, .3f, 8);
            solid.Tint = new Vector3(.02f);
            solid.Tube("PaintedMetal", frame.At(x + 5, -1.6f, Deep + .25f), frame.At(x + 5, -.2f, Deep + .25f), .35f, .35f, 8);
        }
        // The tint stays on the builder, so whatever is added next would otherwise come out nearly
        // black.
        solid.Tint = Vector3.One;
        foreach (var x in new[] { -half * .5f, half * .5f })
            chunk.Add("Crane", frame.At(x, .13f, 7.4f), -frame.Forward);
        // Turned by a right angle to lie along the quay. Its middle is 13 m off the wall and its
        // half width at most 9, which leaves 4 m of water.
        Freighter(solid, new Frame(frame.At(0, BlockGround.WaterLevel, Deep + 13), new Vector2(-frame.Forward.Y, frame.Forward.X)), seed);
    }

    /// <summary>Origin on the water line amidships, bow ahead.</summary>
    private static void Freighter(MeshBuilder mesh, Frame f, int seed)
    {
        // Seeded with the block's number, so a block gets the same ship each time. An extra draw
        // changes those after it.
        var dice = new Dice(seed * 7 + 3);
        Vector3 hull = dice.Pick(new[] { Colour.Hex(0x1E3A5C), Colour.Hex(0x20463C), Colour.Hex(0x6A1F22) }),
            red = Colour.Hex(0x7C2A22);
        (float Z, float Low, float High, float Top)[] ribs =
        [
            (-48, 6.5f, 8.4f, 7),
            (-40, 8.2f, 9, 6.4f),
            (24, 8.2f, 9, 6.4f),
            (38, 5, 7.6f, 7.6f),
            (49, .3f, 2.6f, 9.2f),
            (51, .1f, .3f, 9.6f),
        ];
        // Neighbouring ribs are joined into a section of hull, so they must stay sorted by Z. Low
        // is the half width at the water line, High the one at the rim, Top the rim's height.
        for (var i = 0; i + 1 < ribs.Length; i++)
        {
            var (a, b) = (ribs[i], ribs[i + 1]);
            foreach (var side in new[] { -1, 1 })
            foreach (var (tint, low, high) in new[] { (red, -1.5f, .9f), (hull, .9f, 20f) })
            {
                // Under water the clamp holds the width at Low, and heights over the rim are cut
                // to it, so 20 means "up to the rim". On the rib at -40, y = .9 gives 8.2 + .8 *
                // .9 / 6.4, about 8.31.
                Vector3 P((float Z, float Low, float High, float Top) rib, float y) =>
                    f.At(side * float.Lerp(rib.Low, rib.High, Math.Clamp(y / rib.Top, 0, 1)), MathF.Min(y, rib.Top), rib.Z);
                mesh.Tint = tint;
                // Mirroring turns a quad inside out, so the other side takes its corners in
                // reverse.
                if (side > 0)
                    mesh.Quad("PaintedMetal", P(a, low), P(a, high), P(b, high), P(b, low));
                else
                    mesh.Quad("PaintedMetal", P(b, low), P(b, high), P(a, high), P(a, low));
            }
            mesh.Tint = new Vector3(.30f, .12f, .09f);
            mesh.Quad(
                "PaintedMetal",
                f.At(-a.High, a.Top - .8f, a.Z),
                f.At(-b.High, b.Top - .8f, b.Z),
                f.At(b.High, b.Top - .8f, b.Z),
                f.At(a.High, a.Top - .8f, a.Z)
            );
        }
        mesh.Tint = hull;
        // Closes the stern with the measures of the first rib: change both together.
        mesh.Quad("PaintedMetal", f.At(-6.5f, -1.5f, -48), f.At(-8.4f, 7, -48), f.At(8.4f, 7, -48), f.At(6.5f, -1.5f, -48));
        mesh.Tint = new Vector3(.93f, .93f, .90f);
        mesh.Box("PaintedMetal", f, new Vector3(-7.6f, 5.6f, -46), new Vector3(7.6f, 17, -36));
        // The glass sticks out .05 fore and aft, or the walls of the house would hide it.
        for (var deck = 0; deck < 4; deck++)
            mesh.Box("WindowGlass", f, new Vector3(-6.8f, 7.4f + deck * 2.5f, -46.05f), new Vector3(6.8f, 8.5f + deck * 2.5f, -35.95f));
        mesh.Box("PaintedMetal", f, new Vector3(-9, 17, -43), new Vector3(9, 19.6f, -36.5f));
        mesh.Box("WindowGlass", f, new Vector3(-8.8f, 18, -42.8f), new Vector3(8.8f, 19.1f, -36.42f));
        mesh.Tint = hull;
        mesh.Box("PaintedMetal", f, new Vector3(-2, 17, -46), new Vector3(2, 24, -43.2f));
        // A stack's height is drawn once, then a colour for each container from the top down.
        // Level 3 starts at 5.7 + 2 * 2.6 = 10.9. The last row ends at 22.2, before the hull
        // narrows at 24.
        for (var row = 0; row < 4; row++)
        for (var column = -3; column < 3; column++)
        for (var level = dice.Whole(1, 4); level > 0; level--)
        {
            mesh.Tint = dice.Pick(Palette.Container);
            var low = new Vector3(column * 2.6f, 5.7f + (level - 1) * 2.6f, -32 + row * 14f);
            mesh.Box("Corrugated", f, low, low + new Vector3(2.44f, 2.59f, 12.2f));
        }
        mesh.Tint = Vector3.One;
    }
}
