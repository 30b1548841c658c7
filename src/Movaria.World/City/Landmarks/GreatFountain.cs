using Movaria.City.Blocks;
using Movaria.City.Buildings;
using Movaria.City.Props;
using Movaria.Roads.Geometry;

namespace Movaria.City.Landmarks;

/// <summary>Three basins of pink stone in a wide pool, with jets all round.</summary>
internal sealed class GreatFountain : Landmark
{
    private static readonly Vector3 Pink = new(1, .80f, .70f);

    public override float Room => 44;

    public override void Build(CityChunk chunk, Frame site, Block? block, ref Dice dice)
    {
        var mesh = chunk.SolidBuilder;
        var foot = site.At(0, .02f, 0);
        mesh.Tint = Pink;
        foreach (var (radius, low, high) in new[] { (20f, 0f, .7f), (9.5f, .7f, 2.6f), (5.5f, 2.6f, 4.6f), (2.6f, 4.6f, 6.6f) })
        {
            mesh.Tube("Stone", foot + Vector3.UnitY * low, foot + Vector3.UnitY * high, radius * .72f, radius, 40, cap: false);
            mesh.Tube("Stone", foot + Vector3.UnitY * high, foot + Vector3.UnitY * (high + .25f), radius + .2f, radius + .2f, 40);
            mesh.Tint = Vector3.One;
            mesh.Tube("Water", foot + Vector3.UnitY * high, foot + Vector3.UnitY * (high + .27f), radius - .45f, radius - .45f, 40);
            mesh.Tint = Pink;
        }
        mesh.Tint = new Vector3(.85f, .92f, 1);
        mesh.Tube("Spray", foot + Vector3.UnitY * 6.8f, foot + Vector3.UnitY * 19, .5f, .12f, 8);
        for (var i = 0; i < 28; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / 28);
            const int pieces = 7;
            Vector3 P(int k)
            {
                var t = k / (float)pieces;
                var r = float.Lerp(18.6f, 7, t);
                return foot + new Vector3(cos * r, .9f + 24 * t * (1 - t) + 1.8f * t, sin * r);
            }
            for (var k = 0; k < pieces; k++)
                mesh.Tube("Spray", P(k), P(k + 1), .09f, .11f, 4, cap: false);
            if (i % 4 == 0)
                chunk.Lamps.Add(new StreetLamp(P(0) + Vector3.UnitY, new Vector3(70, 110, 150), 12));
        }
        mesh.Tint = Vector3.One;
        for (var ring = 0; ring < 2; ring++)
        for (var i = 0; i < 48; i++)
        {
            Vector3 On(int k, float radius) => site.At(MathF.Cos(k * MathF.Tau / 48) * radius, .03f, MathF.Sin(k * MathF.Tau / 48) * radius);
            float r = 22 + ring * 7;
            chunk.GroundBuilder.Quad(ring == 0 ? "Path" : "Lawn", On(i + 1, r + 6.5f), On(i, r + 6.5f), On(i, r), On(i + 1, r));
        }
        for (var i = 0; i < 24; i++)
        {
            var (sin, cos) = MathF.SinCos((i + .5f) * MathF.Tau / 24);
            Vector3 On(float radius) => site.At(cos * radius, 0, sin * radius);
            var inwards = Vector2.Normalize(Ground.Flat(site.Origin - On(1)));
            chunk.Tree(On(41), chunk.Style.Ornament, ref dice, 1);
            if (i % 2 == 0)
                chunk.Add("Bench", On(32), -inwards);
            else
                chunk.Lantern(On(33));
            if (i % 6 == 0)
                chunk.Add("FlowerBed", On(30), inwards);
        }
        chunk.Enclosures.Add(new BuildingCollider(Footprint.Box(site, -14, 14, -14, 14), 2));
    }
}
