using Movaria.City.Blocks;
using Movaria.City.Props;

namespace Movaria.City.Landmarks;

/// <summary>Loads ships; its boom reaches out over the water in front of it.</summary>
internal sealed class QuayCrane : Landmark
{
    public override float Room => 14;

    public override void Build(CityChunk chunk, Frame site, Block? block, ref Dice dice) => chunk.Add("Crane", site.Origin, -site.Forward);
}
