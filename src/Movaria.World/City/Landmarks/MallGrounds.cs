using Movaria.City.Blocks;
using Movaria.City.Landscape;
using Movaria.City.Props;
using Movaria.City.Surfaces;
using static Movaria.Roads.Geometry.Ground;

namespace Movaria.City.Landmarks;

/// <summary>Lays out the mall and the grounds of the domed hall at its end.</summary>
internal static class MallGrounds
{
    /// <summary>Lawns with double rows of cherries along the drive; a museum or a long pool behind them.</summary>
    public static void Mall(CityChunk chunk, Block block, ref Dice dice)
    {
        var (low, high) = block.Bounds;
        var north = block.Centre.Y > 0;
        // Looking away from the drive in the middle of the mall.
        var frame = new Frame(new Vector3(block.Centre.X, StreetSurface.KerbHeight, north ? low.Y : high.Y), north ? Vector2.UnitY : -Vector2.UnitY);
        var deep = high.Y - low.Y;
        var outline = block.Outline;
        bool IsIn(Vector3 p, float margin) => Polygon.Contains(outline, Flat(p)) && Polygon.Distance(outline, Flat(p)) > margin;
        void Way(float x0, float x1, float z0, float z1)
        {
            for (var x = x0; x < x1; x += 4)
                if (IsIn(frame.At(x, 0, (z0 + z1) / 2), .5f) && IsIn(frame.At(x + 4, 0, (z0 + z1) / 2), .5f))
                    chunk.GroundBuilder.Patch("Path", frame, x, x + 4, z0, z1, .012f);
        }
        Way(-110, 110, 5, 8.5f);
        Way(-110, 110, 17, 19);
        for (var x = -108f; x < 108; x += 8)
            foreach (var z in new[] { 2.6f, 11.5f })
                if (IsIn(frame.At(x, 0, z), 1.5f))
                    chunk.Tree(frame.At(x, 0, z), TreeModel.Cherry, ref dice, 1.05f);
        for (var x = -104f; x < 104; x += 16)
        {
            if (!IsIn(frame.At(x, 0, 9.3f), 3))
                continue;
            chunk.Add("Bench", frame.At(x, 0, 9.4f), frame.Forward);
            chunk.Lantern(frame.At(x + 8, 0, 9.3f));
        }
        if (block.Centre.X > 0)
        {
            var (west, east) = north ? (MuseumStyle.Plain, MuseumStyle.Domed) : (MuseumStyle.Ribbed, MuseumStyle.Plain);
            foreach (var (x, style) in new[] { (-34f, west), (34, east) })
            {
                var site = frame with { Origin = frame.At(x, -StreetSurface.KerbHeight, 29) };
                var (f, height) = Monuments.Museum(chunk.FineBuilder, chunk.CoarseBuilder, site, wide: 54, deep - 36, style);
                chunk.Colliders.Add(new BuildingCollider(f, height));
                chunk.GroundBuilder.Patch("Forecourt", frame, x - 10, x + 10, 19, 29, .014f);
                foreach (var side in new[] { -14, 14 })
                    chunk.Add("FlagPole", frame.At(x + side, 0, 25), frame.Forward);
            }
            return;
        }
        // The long pool mirrors the column.
        const float half = 62,
            near = 27,
            far = 39;
        var mesh = chunk.GroundBuilder;
        mesh.Patch("Kerb", frame, -half - .8f, half + .8f, near - .8f, far + .8f, .05f);
        mesh.Patch("Water", frame, -half, half, near, far, .07f);
        for (var x = -68f; x <= 68; x += 8.5f)
            if (IsIn(frame.At(x, 0, far + 8), 2))
                chunk.Tree(frame.At(x, 0, far + 8), x % 17 == 0 ? TreeModel.Cherry : 0, ref dice, 1.1f);
        if (!north)
            chunk.Add("Pavilion", frame.At(78, 0, 33), Vector2.UnitY);
    }

    public static void Hall(CityChunk chunk, Block block, ref Dice dice)
    {
        var frame = new Frame(Up(block.Centre + new Vector2(33, 0), StreetSurface.KerbHeight), -Vector2.UnitX);
        var (site, height) = Monuments.Hall(chunk.FineBuilder, frame);
        Monuments.Hall(chunk.CoarseBuilder, frame);
        chunk.Colliders.Add(new BuildingCollider(site, height));
        for (var i = -4; i <= 4; i++)
        {
            if (i != 0)
                chunk.Add("FlagPole", frame.At(i * 7, 0, 40), frame.Forward);
            foreach (var z in new[] { -34, 37 })
                if (MathF.Abs(i) > 2)
                    chunk.Tree(frame.At(i * 13, 0, z), TreeModel.Cherry, ref dice, 1.1f);
        }
        foreach (var side in new[] { -1, 1 })
        {
            var lawn = frame with { Origin = frame.At(side * 55, 0, 10) };
            chunk.GroundBuilder.Patch("Lawn", lawn, -13, 13, -44, 26, .015f);
            for (var z = -36f; z < 24; z += 10)
                chunk.Tree(lawn.At(side * 5, 0, z), dice.Whole(0, 3), ref dice, 1.1f);
            chunk.Lamps.Add(new StreetLamp(frame.At(side * 14, 6, 33), new Vector3(210, 180, 140), 38));
        }
        for (var i = 0; i < 6; i++)
            chunk.Lamps.Add(new StreetLamp(frame.At(MathF.Cos(i * 1.047f) * 17, 27, MathF.Sin(i * 1.047f) * 17), new Vector3(190, 160, 120), 34));
    }
}
