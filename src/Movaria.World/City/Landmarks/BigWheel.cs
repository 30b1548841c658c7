/*
 * Builds a wheel that stands still, as fixed geometry in the chunk's solid mesh, with two lamps in
 * front of it. Build sets up legs, two rims with spokes, the axle and the cabins; its local On
 * turns a spoke number into a point on the wheel. The builder's tint holds until it is changed, so
 * each colour has to be set before its shape.
 */
using Movaria.City.Blocks;
using Movaria.Rendering.Materials;

namespace Movaria.City.Landmarks;

/// <summary>A fairground wheel that glows by night.</summary>
internal sealed class BigWheel : Landmark
{
    /// <summary>
    /// The lowest point of the rim is 39 - 34 = 5 above the site, and the cabin there reaches down
    /// to 2.2.
    /// </summary>
    private const float Radius = 34,
        Hub = 39;
    private const int Cabins = 24;

    private static readonly Vector3 Glow = new(255, 40, 170);

    public override float Room => 30;

    public override LoudPlaceKind? Sound => LoudPlaceKind.Fair;

    public override void Build(CityChunk chunk, Frame site, Block? block, ref Dice dice)
    {
        var m = chunk.SolidBuilder;
        m.Tint = new Vector3(.9f);
        foreach (var z in new[] { -3f, 3f })
        {
            foreach (var x in new[] { -13f, 13f })
                m.Tube("PaintedMetal", site.At(x, -2, z * 2.4f), site.At(0, Hub, z), .55f, .4f, 8, cap: false);
            for (var i = 0; i < Cabins; i++)
            {
                Vector3 rim = On(i, Radius, z * .5f),
                    next = On(i + 1, Radius, z * .5f);
                m.Tint = Colour.Hex(0xF02FA0);
                // Counted before the tube is added, so the range below holds the rim's vertices
                // and not the spoke's.
                var first = m.Mesh.Positions.Count;
                m.Tube("Neon", rim, next, .3f, .3f, 5, cap: false);
                // It is thin, but by night all that one sees from afar.
                m.Mesh.Kept.UnionWith(Enumerable.Range(first, m.Mesh.Positions.Count - first));
                m.Tint = new Vector3(.9f);
                // Spokes start at radius 1, the surface of the axle.
                m.Tube("PaintedMetal", On(i, 1, z * .5f), rim, .06f, .06f, 4, cap: false);
            }
        }
        m.Tube("PaintedMetal", site.At(0, Hub, -3.6f), site.At(0, Hub, 3.6f), 1, 1, 12);
        for (var i = 0; i < Cabins; i++)
        {
            var hook = On(i, Radius, 0);
            m.Tint = i % 2 == 0 ? new Vector3(.95f) : Colour.Hex(0xF02FA0);
            // Only the origin moves, so cabins hang upright at every angle.
            m.Box("PaintedMetal", site with { Origin = hook }, new Vector3(-1, -2.8f, -1), new Vector3(1, -.5f, 1), bottom: true);
        }
        m.Tint = Vector3.One;
        chunk.Lamps.Add(new StreetLamp(site.At(0, Hub, 5), Glow, 60, Halo: 3));
        chunk.Lamps.Add(new StreetLamp(site.At(0, 6, 8), Glow * .6f, 34));

        Vector3 On(int spoke, float radius, float z)
        {
            // Spoke 6 is at 90 degrees, the top, at height 73 for the rim; spoke 24 falls on spoke
            // 0 and closes the ring.
            var (sin, cos) = MathF.SinCos(spoke * MathF.Tau / Cabins);
            return site.At(cos * radius, Hub + sin * radius, z);
        }
    }
}
