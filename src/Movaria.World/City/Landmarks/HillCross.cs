using Movaria.City.Blocks;
using Movaria.City.Buildings;

namespace Movaria.City.Landmarks;

/// <summary>A cross of steel lattice on a hill, set with lamps that the whole town sees at night.</summary>
internal sealed class HillCross : Landmark
{
    private const float Tall = 32,
        Arms = 22,
        Half = 1.1f;

    public override float Room => 10;

    public override void Build(CityChunk chunk, Frame site, Block? block, ref Dice dice)
    {
        var m = chunk.SolidBuilder;
        Beam(m, site, new Vector3(0, -2, 0), Vector3.UnitY, Tall + 2);
        Beam(m, site, new Vector3(-9, Arms, 0), Vector3.UnitX, 18);
        m.Tint = new Vector3(1, .95f, .85f);
        for (var y = 3f; y < Tall; y += 2)
            m.Box("LampGlow", site, new Vector3(-.22f, y, Half), new Vector3(.22f, y + .44f, Half + .2f), bottom: true);
        for (var x = -8f; x < 9; x += 2)
            m.Box("LampGlow", site, new Vector3(x - .22f, Arms - .2f, Half), new Vector3(x + .22f, Arms + .24f, Half + .2f), bottom: true);
        m.Tint = Vector3.One;
        chunk.Lamps.Add(new StreetLamp(site.At(0, Arms, 3), new Vector3(260, 240, 200), 40));
        chunk.Colliders.Add(new BuildingCollider(Footprint.Box(site, -2, 2, -2, 2), Tall));
    }

    /// <summary>Four rods joined by diagonals.</summary>
    private static void Beam(MeshBuilder m, Frame f, Vector3 from, Vector3 way, float length)
    {
        m.Tint = new Vector3(.55f, .57f, .58f);
        var across = way == Vector3.UnitY ? Vector3.UnitX : Vector3.UnitY;
        var corners = new[] { across + Vector3.UnitZ, across - Vector3.UnitZ, -across - Vector3.UnitZ, -across + Vector3.UnitZ };
        for (var side = 0; side < 4; side++)
        {
            m.Tube("PaintedMetal", On(side, 0), On(side, length), .12f, .12f, 4, cap: false);
            for (var s = 0f; s + 2.2f <= length; s += 2.2f)
                m.Tube("PaintedMetal", On(side, s), On(side + 1, s + 2.2f), .06f, .06f, 3, cap: false);
        }

        Vector3 On(int corner, float along)
        {
            var p = from + corners[corner % 4] * Half + way * along;
            return f.At(p.X, p.Y, p.Z);
        }
    }
}
