/*
 * Builds the four monuments, a fountain, a column, a statue and a pavilion, from simple shapes.
 * AddTo calls one method for each and stores a single mesh under its name. A builder's tint
 * applies to what is added after it is set, so the order of tints and shapes matters throughout.
 * Measures are worked out by hand so that stacked parts meet; moving one means moving its
 * neighbours.
 */
using Movaria.Rendering.Meshes;

namespace Movaria.City.Props;

/// <summary>What stands in the middle of squares and circles.</summary>
internal static class Sculptures
{
    private static readonly Vector3 White = new(1, .98f, .94f),
        Bronze = new(.20f, .36f, .30f);

    public static void AddTo(Dictionary<string, MeshData[]> models)
    {
        models["Fountain"] = [Fountain()];
        models["Column"] = [Column()];
        models["Statue"] = [Statue()];
        models["Pavilion"] = [Pavilion()];
    }

    private static MeshData Fountain()
    {
        var m = new MeshBuilder { Tint = White };
        m.Tube("Kerb", Vector3.Zero, new Vector3(0, .55f, 0), 5.2f, 5.1f, 32, cap: false);
        // A ring only 1 cm high makes the flat top of the basin's wall. Its inner radius of 4.7 is
        // less than the water's 4.8, so the water runs in under it without a gap.
        m.Tube("Kerb", new Vector3(0, .55f, 0), new Vector3(0, .56f, 0), 5.1f, 4.7f, 32, cap: false);
        m.Tube("Water", new Vector3(0, .40f, 0), new Vector3(0, .42f, 0), 4.8f, 4.8f, 32);
        m.Tube("Kerb", Vector3.Zero, new Vector3(0, 1.9f, 0), .6f, .4f, 14);
        m.Tube("Kerb", new Vector3(0, 1.7f, 0), new Vector3(0, 2.1f, 0), .5f, 1.9f, 24);
        m.Tube("Kerb", new Vector3(0, 2.1f, 0), new Vector3(0, 3.4f, 0), .28f, .18f, 10);
        m.Tube("Kerb", new Vector3(0, 3.3f, 0), new Vector3(0, 3.6f, 0), .25f, .95f, 18);
        // Water that falls from bowl to bowl.
        m.Tint = new Vector3(.85f, .92f, 1);
        // The sheets of water widen downwards from just inside a bowl's rim: from 1.85 under the
        // lower bowl's 1.9, and from .92 under the upper one's .95.
        m.Tube("Spray", new Vector3(0, .42f, 0), new Vector3(0, 2.08f, 0), 2.5f, 1.85f, 20, cap: false);
        m.Tube("Spray", new Vector3(0, 2.1f, 0), new Vector3(0, 3.58f, 0), 1.2f, .92f, 16, cap: false);
        m.Tube("Spray", new Vector3(0, 3.5f, 0), new Vector3(0, 5.2f, 0), .12f, .03f, 8);
        for (var i = 0; i < 10; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / 10);
            for (var k = 0; k < 5; k++)
            {
                // A jet starts 4.3 m out and lands 2.3 m from the middle. The term t * (1 - t) is
                // zero at both ends and .25 halfway, so the arc tops out at .45 + 1.4 = 1.85 m.
                // Five straight pieces follow it.
                Vector3 P(float t) => new(cos * (4.3f - 2 * t), .45f + 5.6f * t * (1 - t), sin * (4.3f - 2 * t));
                m.Tube("Spray", P(k / 5f), P((k + 1) / 5f), .05f, .05f, 4, cap: false);
            }
        }
        return m.Mesh;
    }

    /// <summary>The white needle at the heart of the mall, seen from everywhere.</summary>
    private static MeshData Column()
    {
        var m = new MeshBuilder { Tint = White };
        // Five steps of .3 m, each .6 m further in, end at a height of 1.5, which is where foot
        // begins.
        for (var i = 0; i < 5; i++)
            m.Box("Stone", Frame.Identity, new Vector3(-7 + i * .6f, i * .3f, -7 + i * .6f), new Vector3(7 - i * .6f, (i + 1) * .3f, 7 - i * .6f));
        const float foot = 1.5f,
            top = 62,
            low = 3.1f,
            high = 1.9f,
            tip = 66.5f;
        // Corners 0 to 3 go round the square, from (-, -) over (+, -) and (+, +) to (-, +), so a
        // corner and the next one always share a side.
        Vector3 P(int corner, float half, float y) => new((corner is 1 or 2 ? 1 : -1) * half, y, (corner is 2 or 3 ? 1 : -1) * half);
        for (var side = 0; side < 4; side++)
        {
            var next = (side + 1) % 4;
            for (var part = 0; part < 6; part++)
            {
                // Width and height run in step from foot to top. Halfway, the half-width is 2.5 at
                // a height of 31.75. The last piece ends at high and top, where the triangle of
                // the tip takes over.
                float a = part / 6f,
                    b = (part + 1) / 6f,
                    wa = low + (high - low) * a,
                    wb = low + (high - low) * b,
                    ya = foot + (top - foot) * a,
                    yb = foot + (top - foot) * b;
                m.Quad("FloodlitStone", P(side, wa, ya), P(side, wb, yb), P(next, wb, yb), P(next, wa, ya));
            }
            m.Tint = new Vector3(1, .66f, .22f);
            m.Triangle("FloodlitStone", P(side, high, top), new Vector3(0, tip, 0), P(next, high, top));
            // Back to white before the next side, whose shaft would otherwise be golden too.
            m.Tint = White;
        }
        return m.Mesh;
    }

    private static MeshData Statue()
    {
        var m = new MeshBuilder { Tint = White };
        m.Box("Stone", Frame.Identity, new Vector3(-2.6f, 0, -3.6f), new Vector3(2.6f, .5f, 3.6f));
        m.Box("Stone", Frame.Identity, new Vector3(-1.6f, .5f, -2.6f), new Vector3(1.6f, 4, 2.6f));
        m.Box("Stone", Frame.Identity, new Vector3(-1.9f, 4, -2.9f), new Vector3(1.9f, 4.35f, 2.9f));
        // Holds for the limbs below, as Limb sets no tint itself. The horse looks towards -Z.
        m.Tint = Bronze;
        // A rider: horse of barrels and legs, one hoof raised, the arm pointing down the avenue.
        void Limb(Vector3 a, Vector3 b, float r0, float r1) => m.Tube("Bronze", a, b, r0, r1, 8);
        Limb(new(0, 6, 1.1f), new(0, 6.15f, -1), .58f, .55f);
        Limb(new(0, 6.3f, -1), new(0, 7.35f, -1.75f), .42f, .24f);
        Limb(new(0, 7.4f, -1.65f), new(0, 7.05f, -2.45f), .24f, .13f);
        foreach (var x in new[] { -.3f, .3f })
        {
            // The hind legs bend at 5.1 and stand on the plinth, whose top is at 4.35.
            Limb(new(x, 5.9f, 1.05f), new(x, 5.1f, 1.3f), .22f, .13f);
            Limb(new(x, 5.1f, 1.3f), new(x, 4.35f, 1.05f), .12f, .10f);
        }
        Limb(new(-.3f, 5.9f, -.95f), new(-.3f, 4.35f, -1), .2f, .1f);
        // The right foreleg is the raised one: it goes forward to a knee at 5.5 and back to a hoof
        // at 4.95, .6 above the plinth.
        Limb(new(.3f, 5.9f, -.95f), new(.3f, 5.5f, -1.75f), .2f, .12f);
        Limb(new(.3f, 5.5f, -1.75f), new(.3f, 4.95f, -1.5f), .11f, .09f);
        Limb(new(0, 6.2f, 1.5f), new(0, 5.2f, 2), .12f, .05f);
        Limb(new(0, 6.5f, .1f), new(0, 7.7f, .05f), .34f, .30f);
        Limb(new(0, 7.75f, .05f), new(0, 8.25f, .02f), .17f, .15f);
        Limb(new(0, 8.2f, .02f), new(0, 8.35f, .02f), .32f, .12f);
        Limb(new(.3f, 7.55f, 0), new(.5f, 8.05f, -1.1f), .12f, .07f);
        Limb(new(-.3f, 7.5f, 0), new(-.25f, 6.9f, -.6f), .12f, .08f);
        // The rider's legs spread from .3 to .575 to either side, to pass round a body with a
        // radius of about .55.
        foreach (var x in new[] { -.5f, .5f })
            Limb(new(x * .6f, 6.5f, 0), new(x * 1.15f, 5.4f, -.2f), .17f, .1f);
        return m.Mesh;
    }

    /// <summary>A round temple for the park and the river bank.</summary>
    private static MeshData Pavilion()
    {
        var m = new MeshBuilder { Tint = White };
        // Three round steps of .2 m, with radii of 5.6, 5.2 and 4.8, bring the floor to .6, where
        // the columns start.
        for (var i = 0; i < 3; i++)
            m.Tube("Stone", new Vector3(0, i * .2f, 0), new Vector3(0, (i + 1) * .2f, 0), 5.6f - i * .4f, 5.6f - i * .4f, 28);
        for (var i = 0; i < 10; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / 10);
            // The columns need no caps, as floor and slab hide their ends. They stand on a ring of
            // 4 m, so the slab's 4.7 covers them.
            m.Tube("Plaster", new Vector3(cos * 4, .6f, sin * 4), new Vector3(cos * 4, 5.2f, sin * 4), .30f, .25f, 10, cap: false);
        }
        m.Tube("Stone", new Vector3(0, 5.2f, 0), new Vector3(0, 6, 0), 4.7f, 4.7f, 28);
        m.Dome("Stone", new Vector3(0, 6, 0), 4.3f, 2.7f, 28);
        return m.Mesh;
    }
}
