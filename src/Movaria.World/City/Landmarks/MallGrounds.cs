/*
 * Lays out one side of a mall in a frame that starts at the drive and runs forward into the block.
 * Build adds paths, trees, benches and lanterns near the drive, then hands the frame, the depth
 * and its inside test to Furnish for the rest. Without a block there is no outline to fill, and
 * nothing is built.
 */
using Movaria.City.Blocks;
using Movaria.City.Props;
using static Movaria.Roads.Geometry.Ground;

namespace Movaria.City.Landmarks;

/// <summary>One side of a mall: a lawn with double rows of trees along the drive. The front looks away from it.</summary>
internal abstract class MallGrounds : Landmark
{
    public override void Build(CityChunk chunk, Frame site, Block? block, ref Dice dice)
    {
        if (block is null)
            return;
        var outline = block.Outline;
        var along = outline.Select(p => Vector2.Dot(p - block.Centre, site.Forward)).ToList();
        // Moves the origin to the outline's rearmost corner along Forward: with corners from -40
        // to 40 it goes back 40, and the depth is 80.
        var frame = site with { Origin = Up(block.Centre + site.Forward * along.Min(), site.Origin.Y) };
        Way(-110, 110, 5, 8.5f);
        Way(-110, 110, 17, 19);
        for (var x = -108f; x < 108; x += 8)
            foreach (var z in new[] { 2.6f, 11.5f })
                if (IsIn(frame.At(x, 0, z), 1.5f))
                    chunk.Tree(frame.At(x, 0, z), chunk.Style.Ornament, ref dice, 1.05f);
        // Benches at -104, -88 and so on, with lanterns halfway, fall between the trees at -108,
        // -100, -92.
        for (var x = -104f; x < 104; x += 16)
        {
            if (!IsIn(frame.At(x, 0, 9.3f), 3))
                continue;
            chunk.Add("Bench", frame.At(x, 0, 9.4f), frame.Forward);
            chunk.Lantern(frame.At(x + 8, 0, 9.3f));
        }
        Furnish(chunk, frame, along.Max() - along.Min(), IsIn, ref dice);

        bool IsIn(Vector3 p, float margin) => Polygon.Contains(outline, Flat(p)) && Polygon.Distance(outline, Flat(p)) > margin;

        void Way(float x0, float x1, float z0, float z1)
        {
            for (var x = x0; x < x1; x += 4)
                if (IsIn(frame.At(x, 0, (z0 + z1) / 2), .5f) && IsIn(frame.At(x + 4, 0, (z0 + z1) / 2), .5f))
                    chunk.GroundBuilder.Patch("Path", frame, x, x + 4, z0, z1, .012f);
        }
    }

    /// <summary>What lies behind the trees.</summary>
    /// <param name="frame">In the middle of the drive's edge.</param>
    protected abstract void Furnish(CityChunk chunk, Frame frame, float deep, Func<Vector3, float, bool> isIn, ref Dice dice);
}
