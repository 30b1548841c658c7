/*
 * Builds plant meshes in code, the trees at three levels of detail from fine to coarse and the
 * bush at one. For the rows of Kinds, Tree puts up bark tubes and Crown hangs flat sprays around
 * them at places from Clump and OnSphere; Conifer and Column make spruce and cactus without a
 * crown. Random draws come from dice with fixed seeds, so a mesh comes out the same on each build.
 */
using Movaria.Rendering.Meshes;

namespace Movaria.City.Props;

/// <summary>Trees of leaf sprays around a branching trunk. The sprays gather in clumps, and their normals point away from clump and crown, which shades both as soft volumes.</summary>
internal static class TreeModel
{
    private readonly record struct Species(float Trunk, float Height, Vector3 Crown, Vector3 Leaf, string Foliage = "Leaves");

    /// <summary>
    /// Cherry is the index of a row in Kinds, so the rows must keep their order. Spruce and Cactus
    /// lie past the last row: Build would throw for them, and BuildSpruce and BuildCactus take its
    /// place.
    /// </summary>
    public const int Cherry = 3,
        Spruce = 4,
        Cactus = 5;

    private const int Clumps = 14;

    private static readonly Species[] Kinds =
    [
        new(2.6f, 8.4f, new Vector3(2.7f, 3.1f, 2.7f), new Vector3(.95f, 1f, .85f)), // lime
        new(2.3f, 10.5f, new Vector3(2.0f, 4.4f, 2.0f), new Vector3(.85f, .95f, .8f)), // poplar
        new(2.2f, 6.6f, new Vector3(2.6f, 2.2f, 2.6f), new Vector3(1, .95f, .62f)), // maple
        new(1.9f, 6.2f, new Vector3(3.1f, 1.9f, 3.1f), new Vector3(1, .96f, .97f), "Blossom"), // cherry
    ];

    public static int Count => Kinds.Length;

    /// <summary>
    /// 168, 56 and 14 sprays, multiples of Clumps so that each clump gets an equal share. Sprays
    /// grow as they get fewer, which keeps the crown covered; the coarsest level also drops the
    /// branches.
    /// </summary>
    public static MeshData[] Build(int kind) =>
        [Tree(kind, 12 * Clumps, 1.4f, true), Tree(kind, 4 * Clumps, 2.3f, true), Tree(kind, Clumps, 3.9f, false)];

    public static MeshData[] Bush()
    {
        var m = new MeshBuilder { Tint = new Vector3(.9f, .95f, .8f) };
        var dice = new Dice(77);
        Crown(m, new Vector3(0, .7f, 0), new Vector3(.9f, .7f, .9f), 2 * Clumps, .95f, "Leaves", ref dice);
        return [m.Mesh];
    }

    public static MeshData[] BuildSpruce() => [Conifer(9, 1.15f), Conifer(5, 1.8f), Conifer(3, 2.9f)];

    /// <summary>Tiers of hanging branches that get shorter towards the top.</summary>
    private static MeshData Conifer(int spraysATier, float size)
    {
        const int tiers = 15;
        const float height = 13;
        var m = new MeshBuilder();
        var dice = new Dice(91);
        m.Tube("Bark", Vector3.Zero, new Vector3(0, height * .9f, 0), .2f, .03f, 6, cap: false);
        for (var tier = 0; tier < tiers; tier++)
        {
            var share = tier / (float)tiers;
            // From 2.65 m in the lowest tier to about .4 m in the highest.
            var radius = 2.5f * MathF.Pow(1 - share, .85f) + .15f;
            for (var i = 0; i < spraysATier; i++)
            {
                // The jitter stays under half a step, so sprays keep their order around the trunk,
                // and the 1.9 radians a tier stop them from standing in rows above each other.
                var (sin, cos) = MathF.SinCos((i + dice.Between(-.3f, .3f)) * MathF.Tau / spraysATier + tier * 1.9f);
                Vector3 outwards = new(cos, 0, sin),
                    right = new(-sin, 0, cos),
                    root = new(0, 1.5f + share * (height - 1.7f), 0),
                    tip = root + outwards * radius - Vector3.UnitY * (.5f + radius * .62f);
                var half = right * radius * .5f * size;
                m.Tint = new Vector3(.34f, .50f, .42f) * (.62f + .4f * share) * dice.Between(.85f, 1.12f);
                // Read before the four vertices are added, because the indices below count from
                // it.
                var first = m.Mesh.Positions.Count;
                foreach (var (p, u, v) in new[] { (root - half, 0f, 0f), (tip - half, 0f, 1f), (tip + half, 1f, 1f), (root + half, 1f, 0f) })
                    m.Vertex(p, Vector3.Normalize(outwards + Vector3.UnitY * .7f), new Vector2(u, v), .75f);
                m.Mesh.Part("Leaves").Indices.AddRange([first, first + 1, first + 2, first, first + 2, first + 3]);
            }
        }
        return m.Mesh;
    }

    public static MeshData[] BuildCactus() => [Column(12), Column(7), Column(4)];

    private static MeshData Column(int sides)
    {
        var m = new MeshBuilder { Tint = new Vector3(.42f, .62f, .36f) };
        m.Tube("Hedge", Vector3.Zero, new Vector3(0, 5.4f, 0), .27f, .24f, sides);
        // Each arm is a crosspiece and an upright. The upright starts at low, beneath the
        // crosspiece's end at low + .15, which covers the joint.
        foreach (var (side, low, high) in new[] { (-1, 1.9f, 4.1f), (1, 2.6f, 4.6f) })
        {
            m.Tube("Hedge", new Vector3(0, low, 0), new Vector3(side * .85f, low + .15f, .1f), .16f, .17f, sides);
            m.Tube("Hedge", new Vector3(side * .85f, low, .1f), new Vector3(side * .85f, high, .1f), .17f, .15f, sides);
        }
        return m.Mesh;
    }

    private static MeshData Tree(int kind, int sprays, float size, bool branches)
    {
        var s = Kinds[kind];
        var m = new MeshBuilder();
        var dice = new Dice(kind * 13 + 5);
        // Puts the crown's top at Height: for the first kind the heart is at 8.4 - 3.1 = 5.3 m.
        var heart = new Vector3(0, s.Height - s.Crown.Y, 0);
        m.Tube("Bark", Vector3.Zero, new Vector3(0, .4f, 0), .26f, .17f, branches ? 8 : 5, cap: false);
        m.Tube("Bark", new Vector3(0, .4f, 0), new Vector3(.05f, s.Trunk, 0), .17f, .13f, branches ? 8 : 5, cap: false);
        m.Tube("Bark", new Vector3(.05f, s.Trunk, 0), heart + new Vector3(0, s.Crown.Y * .4f, 0), .13f, .03f, 5, cap: false);
        for (var i = 0; branches && i < 6; i++)
        {
            var angle = i * 2.4f;
            var tip = heart + new Vector3(MathF.Cos(angle) * s.Crown.X * .75f, s.Crown.Y * (-.25f + i * .12f), MathF.Sin(angle) * s.Crown.Z * .75f);
            m.Tube("Bark", new Vector3(0, s.Trunk + i * .25f, 0), tip, .07f, .02f, 4, cap: false);
        }
        m.Tint = s.Leaf;
        Crown(m, heart, s.Crown, sprays, size, s.Foliage, ref dice);
        return m.Mesh;
    }

    /// <summary>In a crown of radius 1. The first fills its heart.</summary>
    private static (Vector3 Middle, float Radius) Clump(int number)
    {
        // Seeded by number alone, so a clump is the same for each spray and level that asks,
        // without being stored.
        var dice = new Dice(number * 17 + 3);
        return number == 0 ? (Vector3.Zero, .5f) : (OnSphere(number - 1, Clumps - 1, turn: 0) * dice.Between(.5f, .72f), dice.Between(.24f, .34f));
    }

    /// <summary>One of so many places that are spread evenly.</summary>
    private static Vector3 OnSphere(int number, int count, float turn)
    {
        // Takes the middle of equal slices of height, so y never reaches 1 or -1: of 13 places the
        // first is at .92. Equal slices hold equal areas of a sphere, and the golden angle below
        // spreads the turns.
        var y = 1 - 2 * (number + .5f) / count;
        var (sin, cos) = MathF.SinCos(number * 2.39996f + turn);
        return new Vector3(cos, 0, sin) * MathF.Sqrt(1 - y * y) + Vector3.UnitY * y;
    }

    private static void Crown(MeshBuilder m, Vector3 heart, Vector3 radii, int sprays, float size, string foliage, ref Dice dice)
    {
        // Kept aside because each spray overwrites m.Tint; otherwise the shading factors would
        // pile up from spray to spray.
        var tint = m.Tint;
        for (var i = 0; i < sprays; i++)
        {
            // Every level of detail has the same clumps, so the crown keeps its shape from afar.
            var (clump, clumpSize) = Clump(i % Clumps);
            // i / Clumps numbers the sprays within a clump, and the count beside it is rounded up:
            // 168 sprays give 12 places a clump.
            var outwards = Vector3.Normalize(OnSphere(i / Clumps, (sprays + Clumps - 1) / Clumps, turn: i % Clumps) + clump * .9f);
            // Large sprays move towards their clump's middle so that they don't swell the crown:
            // size 2.3 gives a factor of .65 and 3.9 gives .38.
            var inCrown = clump + outwards * clumpSize * dice.Between(.75f, 1) * MathF.Min(1, 1.5f / size);
            var (centre, depth) = (heart + inCrown * radii, MathF.Min(inCrown.Length(), 1));
            var facing = Vector3.Normalize(outwards + new Vector3(dice.Between(-.7f, .7f), dice.Between(-.3f, .8f), dice.Between(-.7f, .7f)));
            // The cross product with the vertical shrinks to nothing as facing nears it, so
            // another axis takes over there.
            var right = Vector3.Normalize(Vector3.Cross(MathF.Abs(facing.Y) > .9f ? Vector3.UnitX : Vector3.UnitY, facing));
            var up = Vector3.Cross(facing, right);
            var turn = dice.Between(0, MathF.Tau);
            (right, up) = (right * MathF.Cos(turn) + up * MathF.Sin(turn), up * MathF.Cos(turn) - right * MathF.Sin(turn));
            // Only a crown radius above 3.4 m enlarges the sprays: the 4.4 of the second kind
            // gives 1.29.
            var half = size * MathF.Max(1, radii.Y / 3.4f) * dice.Between(.42f, .6f);
            // Deep and low leaves see less sky.
            m.Tint = tint * (.42f + .62f * depth * depth) * (.84f + .1f * inCrown.Y + .12f * outwards.Y) * dice.Between(.88f, 1.1f);
            var first = m.Mesh.Positions.Count;
            foreach (var (x, z) in new[] { (-1, -1), (-1, 1), (1, 1), (1, -1) })
            {
                var p = centre + (right * x + up * z) * half;
                m.Vertex(
                    p,
                    Vector3.Normalize((p - heart) / radii * 2 - clump * 1.45f + new Vector3(0, .3f, 0)),
                    new Vector2(x * .5f + .5f, z * .5f + .5f),
                    .35f + .3f * (1 - depth)
                );
            }
            m.Mesh.Part(foliage).Indices.AddRange([first, first + 1, first + 2, first, first + 2, first + 3]);
        }
    }
}
