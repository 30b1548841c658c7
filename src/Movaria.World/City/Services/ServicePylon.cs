using Movaria.City.Plan;
using Movaria.Roads.Description;

namespace Movaria.City.Services;

/// <summary>The tall sign at the kerb, seen from far down the road.</summary>
internal static class ServicePylon
{
    public static void Build(MeshBuilder mesh, Frame f, Vector4 name, ServiceKind kind, Vector3 colour)
    {
        const float x = -ServiceLot.Width / 2 + 2,
            z = 1.6f;
        mesh.Tint = colour;
        mesh.Box("PaintedMetal", f, new Vector3(x - .25f, 0, z - 1.5f), new Vector3(x + .25f, 7.4f, z + 1.5f));
        mesh.Tint = Vector3.One;
        mesh.Text("ShopSign", f.At(x - .27f, 5.9f, z + 1.45f), f.At(x - .27f, 5.9f, z - 1.45f), .75f, name);
        mesh.Text("ShopSign", f.At(x + .27f, 5.9f, z - 1.45f), f.At(x + .27f, 5.9f, z + 1.45f), .75f, name);
        for (var row = 0; row < 3; row++)
        {
            var foot = 3.4f + row * .75f;
            mesh.Tint = kind == ServiceKind.Fuel ? new Vector3(.03f) : new Vector3(1, .85f, .5f);
            mesh.Box(
                kind == ServiceKind.Fuel ? "PaintedMetal" : "Neon",
                f,
                new Vector3(x - .27f, foot, z - 1),
                new Vector3(x + .27f, foot + .5f, z + 1)
            );
            if (kind == ServiceKind.Fuel)
                foreach (var side in new[] { -1, 1 })
                    Price(mesh, 162 + row * 7, (u, v) => f.At(x + side * .285f, foot + .07f + v * .36f, z + side * (u - .72f)));
        }
        mesh.Tint = Vector3.One;
    }

    /// <summary>Three figures made of bars, as on a digital clock, with a point after the first.</summary>
    /// <param name="at">The place so many metres to the right, and at a share of the height.</param>
    private static void Price(MeshBuilder mesh, int cents, Func<float, float, Vector3> at)
    {
        const float pitch = .5f,
            wide = .3f,
            bar = .055f;
        // From the top clockwise, then the middle one: which bars are lit in each figure.
        int[] lit = [0b0111111, 0b0000110, 0b1011011, 0b1001111, 0b1100110, 0b1101101, 0b1111101, 0b0000111, 0b1111111, 0b1101111];
        mesh.Tint = new Vector3(1, .7f, .25f);
        for (var i = 0; i < 3; i++, cents = cents * 10 % 1000)
        {
            var left = i * pitch;
            (float U0, float V0, float U1, float V1)[] bars =
            [
                (0, .86f, wide, 1),
                (wide - bar, .5f, wide, 1),
                (wide - bar, 0, wide, .5f),
                (0, 0, wide, .14f),
                (0, 0, bar, .5f),
                (0, .5f, bar, 1),
                (0, .43f, wide, .57f),
            ];
            for (var k = 0; k < bars.Length; k++)
                if ((lit[cents / 100] >> k & 1) == 1)
                    Bar(left + bars[k].U0, bars[k].V0, left + bars[k].U1, bars[k].V1);
        }
        Bar(wide + .08f, 0, wide + .14f, .16f);

        void Bar(float u0, float v0, float u1, float v1) => mesh.Quad("Neon", at(u0, v0), at(u0, v1), at(u1, v1), at(u1, v0));
    }
}
