using Movaria.City.Blocks;
using Movaria.City.Props;
using static Movaria.Roads.Geometry.Ground;

namespace Movaria.City.Landmarks;

/// <summary>The white hall with its dome, and the grounds on which it fills a block.</summary>
internal sealed class DomedHall : Landmark
{
    public override void Build(CityChunk chunk, Frame site, Block? block, ref Dice dice)
    {
        var frame = block is null ? site : site with { Origin = Up(block.Centre - site.Forward * 33, site.Origin.Y) };
        var (footprint, height) = Monuments.Hall(chunk.FineBuilder, frame);
        Monuments.Hall(chunk.CoarseBuilder, frame);
        chunk.Colliders.Add(new BuildingCollider(footprint, height));
        for (var i = -4; i <= 4; i++)
        {
            if (i != 0)
                chunk.Add("FlagPole", frame.At(i * 7, 0, 40), frame.Forward);
            foreach (var z in new[] { -34, 37 })
                if (MathF.Abs(i) > 2)
                    chunk.Tree(frame.At(i * 13, 0, z), chunk.Style.Ornament, ref dice, 1.1f);
        }
        foreach (var side in new[] { -1, 1 })
        {
            var lawn = frame with { Origin = frame.At(side * 55, 0, 10) };
            chunk.GroundBuilder.Patch("Lawn", lawn, -13, 13, -44, 26, .015f);
            for (var z = -36f; z < 24; z += 10)
                chunk.Tree(lawn.At(side * 5, 0, z), dice.Pick(chunk.Style.AllTrees), ref dice, 1.1f);
            chunk.Lamps.Add(new StreetLamp(frame.At(side * 14, 6, 33), new Vector3(210, 180, 140), 38));
        }
        for (var i = 0; i < 6; i++)
            chunk.Lamps.Add(new StreetLamp(frame.At(MathF.Cos(i * 1.047f) * 17, 27, MathF.Sin(i * 1.047f) * 17), new Vector3(190, 160, 120), 34));
    }
}
