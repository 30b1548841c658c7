using Movaria.City.Blocks;
using Movaria.City.Buildings;
using Movaria.City.Props;
using Movaria.Rendering.Materials;

namespace Movaria.City.Landmarks;

/// <summary>A queen in a chariot that two lions pull through a wide round pool, with jets on both sides.</summary>
internal sealed class ChariotFountain : Landmark
{
    private const float Pool = 17;

    private static readonly Vector3 Marble = Colour.Hex(0xF2EDE2);

    public override float Room => Pool + 2;

    public override void Build(CityChunk chunk, Frame site, Block? block, ref Dice dice)
    {
        var m = chunk.SolidBuilder;
        Vector3 Over(float y) => site.At(0, y, 0);
        m.Tint = Marble;
        m.Tube("Stone", Over(-.3f), Over(.9f), Pool, Pool - .2f, 40, cap: false);
        m.Tube("Stone", Over(.9f), Over(.92f), Pool - .2f, Pool - .9f, 40, cap: false);
        m.Tube("Stone", Over(0), Over(2.1f), 6.4f, 5.4f, 20);
        m.Tint = Vector3.One;
        m.Tube("Water", Over(.6f), Over(.62f), Pool - .8f, Pool - .8f, 40);
        m.Tint = Marble;
        Chariot(m, site with { Origin = Over(2.1f) });
        m.Tint = new Vector3(.85f, .92f, 1);
        for (var i = 0; i < 20; i++)
        {
            var (sin, cos) = MathF.SinCos((i + .5f) * MathF.Tau / 20);
            const int pieces = 6;
            for (var k = 0; k < pieces; k++)
                m.Tube("Spray", On(k), On(k + 1), .08f, .1f, 4, cap: false);

            Vector3 On(int k)
            {
                var t = k / (float)pieces;
                var reach = float.Lerp(Pool - 1.4f, 7.4f, t);
                return site.At(cos * reach, .8f + 17 * t * (1 - t), sin * reach);
            }
        }
        m.Tint = Vector3.One;
        for (var i = 0; i < 12; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / 12);
            chunk.Add("FlowerBed", site.At(cos * (Pool + 4.5f), 0, sin * (Pool + 4.5f)), new Vector2(cos, sin));
            if (i % 3 == 0)
                chunk.Lamps.Add(new StreetLamp(site.At(cos * 9, 1.4f, sin * 9), new Vector3(200, 190, 170), 18));
        }
        chunk.Enclosures.Add(new BuildingCollider(Footprint.Box(site, -12, 12, -12, 12), 4));
    }

    private static void Chariot(MeshBuilder m, Frame f)
    {
        void Limb(Vector3 from, Vector3 to, float r0, float r1) =>
            m.Tube("FloodlitStone", f.At(from.X, from.Y, from.Z), f.At(to.X, to.Y, to.Z), r0, r1, 8);

        m.Box("FloodlitStone", f, new Vector3(-1.2f, .9f, -2.6f), new Vector3(1.2f, 1.4f, .4f), bottom: true);
        m.Box("FloodlitStone", f, new Vector3(-1.2f, 1.4f, -2.6f), new Vector3(1.2f, 3.2f, -2.2f));
        foreach (var x in new[] { -1.5f, 1.5f })
        {
            // A wheel is a short drum lying on its side.
            Limb(new(x - .12f, 1.1f, -1.2f), new(x + .12f, 1.1f, -1.2f), 1.1f, 1.1f);
            Limb(new(x - .2f, 1.1f, -1.2f), new(x + .2f, 1.1f, -1.2f), .3f, .3f);
        }
        // Her skirt, body, arms and crown.
        Limb(new(0, 1.4f, -1.4f), new(0, 3, -1.5f), .95f, .6f);
        Limb(new(0, 3, -1.5f), new(0, 4.3f, -1.5f), .5f, .42f);
        Limb(new(0, 4.4f, -1.5f), new(0, 5, -1.48f), .28f, .26f);
        Limb(new(0, 5, -1.48f), new(0, 5.5f, -1.48f), .3f, .4f);
        foreach (var side in new[] { -1, 1 })
        {
            Limb(new(side * .45f, 4.1f, -1.5f), new(side * .8f, 3.2f, -.7f), .17f, .12f);
            float x = side * 1.1f;
            Limb(new(x, 1.6f, 1.2f), new(x, 1.75f, 3.4f), .52f, .62f);
            Limb(new(x, 1.9f, 3.3f), new(x, 2.5f, 4), .75f, .55f);
            Limb(new(x, 2.4f, 4), new(x, 2.2f, 4.7f), .4f, .26f);
            foreach (var z in new[] { 1.3f, 3.3f })
            foreach (var leg in new[] { -.28f, .28f })
                Limb(new(x + leg, 1.5f, z), new(x + leg, 0, z + leg * 1.6f), .2f, .15f);
            Limb(new(x, 1.8f, 1), new(x + side * .3f, .9f, .5f), .09f, .07f);
        }
    }
}
