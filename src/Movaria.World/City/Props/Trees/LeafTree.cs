using Movaria.Rendering.Meshes;

namespace Movaria.City.Props.Trees;

/// <summary>
/// A crown of leaf sprays at the ends of limbs that fork three times. The sprays' normals point away from their cluster and
/// from the crown, which shades both as soft volumes; between the clusters the sky shows.
/// </summary>
internal static class LeafTree
{
    /// <param name="Trunk">Height of the first fork.</param>
    /// <param name="Crown">Half its size.</param>
    public sealed record Species(float Height, float Trunk, Vector3 Crown, Vector3 Leaf, string Foliage = "Leaves")
    {
        public string Bark { get; init; } = "TreeBark";
        public float Girth { get; init; } = .19f;

        /// <summary>Metres by which the crown reaches forwards: over the street.</summary>
        public float Lean { get; init; }

        /// <summary>Twigs that bear leaves, and how wide a spray at their end is.</summary>
        public int Tips { get; init; } = 54;
        public float Cluster { get; init; } = 1.6f;

        public Vector3 Heart => new(0, Height - Crown.Y, Lean);
        public Vector3 Fork => new(.08f, Trunk, Lean * .25f);
    }

    private const int Limbs = 5,
        TipsOfBranch = 4;

    /// <summary>Fewer and larger sprays have to stand up: lying ones would hang over the crown like shelves.</summary>
    private const float Upright = .35f;

    /// <summary>One twig's end. Near ones share a branch, and near branches a limb.</summary>
    private readonly record struct Tip(Vector3 At, int Limb, int Branch);

    public static MeshData[] Build(Species species, int seed)
    {
        var tips = Grow(species, new Dice(seed));
        return
        [
            Level(species, tips, seed, 3, 1),
            Level(species, tips, seed, 1, 1.65f),
            Far(species, tips, seed),
            Distant(species, tips, seed, sprays: 6, reach: .9f, size: 3.9f, girth: 1.3f),
            // For the plain look, where the tree is a few pixels high: without a wide trunk its crown would float in the air.
            Distant(species, tips, seed, sprays: 3, reach: .8f, size: 4.9f, girth: 3),
        ];
    }

    public static MeshData[] Bush(int seed)
    {
        var species = new Species(1.45f, 0, new(.85f, .72f, .85f), new(.9f, .95f, .8f)) { Cluster = .8f };
        var (mesh, dice) = (new MeshBuilder(), new Dice(seed));
        for (var i = 0; i < 26; i++)
            Spray(mesh, species, species.Heart + OnSphere(i, 26) * species.Crown * .72f, .8f, ref dice);
        return [mesh.Mesh];
    }

    /// <summary>Low plants in flower, each third of the bed in a colour of its own.</summary>
    public static void FlowerBed(MeshBuilder mesh)
    {
        var dice = new Dice(12);
        var plants = new Species(.3f, 0, new(.52f, .15f, 1.45f), new(.72f, .88f, .66f));
        for (var i = 0; i < 22; i++)
            Spray(mesh, plants, plants.Heart + OnSphere(i, 22) * plants.Crown, .5f, ref dice);
        Vector3[] colours = [new(1, .22f, .26f), new(1, 1, .3f), new(.66f, .42f, .9f)];
        for (var i = 0; i < 30; i++)
        {
            var at = OnSphere(i, 30) * plants.Crown;
            var flowers = plants with { Foliage = "Blossom", Leaf = colours[(int)((at.Z / plants.Crown.Z + 1) * 1.49f)] };
            Spray(mesh, flowers, plants.Heart + at with { Y = MathF.Abs(at.Y) + .06f }, .36f, ref dice);
        }
    }

    /// <summary>Spreads the tips over the crown, then ties them into branches and limbs from the outside inwards.</summary>
    private static Tip[] Grow(Species s, Dice dice)
    {
        var places = new Vector3[s.Tips];
        for (var i = 0; i < s.Tips; i++)
        {
            var way = OnSphere(i, s.Tips);
            // Every fifth fills the heart; the underside is flatter.
            var reach = i % 5 == 4 ? dice.Between(.25f, .5f) : dice.Between(.68f, .98f);
            places[i] = s.Heart + way * reach * s.Crown * new Vector3(1, way.Y < 0 ? .72f : 1, 1);
        }
        // By direction, so that a limb holds one side of the crown; the last one goes straight up.
        var order = places
            .Select(p => (At: p, Out: (p - s.Heart) / s.Crown))
            .Select(p =>
                (p.At, Limb: p.Out.Y > .55f ? Limbs - 1 : (int)((MathF.Atan2(p.Out.Z, p.Out.X) / MathF.Tau + .5f) * (Limbs - 1)) % (Limbs - 1))
            )
            .OrderBy(p => p.Limb)
            .ThenBy(p => p.At.Y)
            .ToArray();
        var tips = new Tip[order.Length];
        for (int i = 0, inLimb = 0; i < order.Length; i++)
        {
            inLimb = i > 0 && order[i].Limb == order[i - 1].Limb ? inLimb + 1 : 0;
            tips[i] = new Tip(order[i].At, order[i].Limb, order[i].Limb * 100 + inLimb / TipsOfBranch);
        }
        return tips;
    }

    private static MeshData Level(Species s, Tip[] tips, int seed, int sprays, float size)
    {
        var (m, dice) = (new MeshBuilder(), new Dice(seed * 7 + 1));
        var isNear = sprays > 1;
        Trunk(m, s, isNear ? 8 : 5);
        foreach (var limb in tips.GroupBy(tip => tip.Limb))
        {
            var elbow = Vector3.Lerp(s.Fork, Middle(limb), .42f) - Vector3.UnitY * .1f * s.Crown.Y;
            m.Tube(s.Bark, s.Fork, elbow, s.Girth * .55f, s.Girth * .36f, isNear ? 5 : 3, cap: false);
            foreach (var branch in limb.GroupBy(tip => tip.Branch))
            {
                var knot = Vector3.Lerp(elbow, Middle(branch), .6f);
                m.Tube(s.Bark, elbow, knot, s.Girth * .34f, s.Girth * .17f, isNear ? 4 : 3, cap: false);
                foreach (var tip in branch)
                {
                    if (isNear)
                        Twig(m, s.Bark, knot, tip.At, s.Girth * .16f);
                    for (var i = 0; i < sprays; i++)
                        Spray(
                            m,
                            s,
                            tip.At + dice.Between(-.3f, .3f) * s.Cluster * OnSphere(i, sprays + 1),
                            size * s.Cluster,
                            ref dice,
                            isNear ? 1 : Upright
                        );
                }
            }
        }
        return m.Mesh;
    }

    /// <summary>A spray for each branch. It is so large that the crown keeps its size and its gaps.</summary>
    private static MeshData Far(Species s, Tip[] tips, int seed)
    {
        var (m, dice) = (new MeshBuilder(), new Dice(seed * 7 + 2));
        // So few triangles that a coarser form wouldn't save enough by leaving them out: the crown would float in the air.
        m.Tube(s.Bark, Vector3.Zero, s.Fork, s.Girth * 1.1f, s.Girth * .8f, 3, cap: false);
        foreach (var branch in tips.GroupBy(tip => tip.Branch))
            Spray(m, s, s.Heart + (Middle(branch) - s.Heart) * .95f, 2.5f * s.Cluster, ref dice, Upright);
        return m.Mesh;
    }

    /// <summary>On the hills behind the town, where there are thousands: a crown of a few sprays on a thin trunk.</summary>
    private static MeshData Distant(Species s, Tip[] tips, int seed, int sprays, float reach, float size, float girth)
    {
        var (m, dice) = (new MeshBuilder(), new Dice(seed * 7 + 3));
        Twig(m, s.Bark, Vector3.Zero, s.Heart with { Z = s.Lean * .5f }, s.Girth * girth);
        foreach (var part in tips.Chunk((tips.Length + sprays - 1) / sprays))
            Spray(m, s, s.Heart + (Middle(part) - s.Heart) * reach, size * s.Cluster, ref dice, Upright);
        return m.Mesh;
    }

    private static void Trunk(MeshBuilder m, Species s, int sides)
    {
        var flare = new Vector3(0, .45f, 0);
        m.Tube(s.Bark, Vector3.Zero, flare, s.Girth * 1.55f, s.Girth, sides, cap: false);
        m.Tube(s.Bark, flare, s.Fork, s.Girth, s.Girth * .7f, sides, cap: false, along: flare.Y);
    }

    private static void Twig(MeshBuilder m, string bark, Vector3 from, Vector3 to, float radius)
    {
        var way = Vector3.Normalize(to - from);
        var x = Vector3.Normalize(Vector3.Cross(MathF.Abs(way.Y) > .9f ? Vector3.UnitX : Vector3.UnitY, way));
        var z = Vector3.Cross(way, x);
        var part = m.Mesh.Part(bark).Indices;
        var tip = m.Vertex(to, way, new(.5f, 1));
        for (var i = 0; i < 3; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / 3);
            var outwards = x * cos + z * sin;
            m.Vertex(from + outwards * radius, outwards, new(i / 3f, 0));
        }
        for (var i = 0; i < 3; i++)
            part.AddRange([tip + 1 + i, tip + 1 + (i + 1) % 3, tip]);
    }

    /// <param name="tilt">How far its face may turn up or down, from 0 to 1.</param>
    private static void Spray(MeshBuilder m, Species s, Vector3 centre, float size, ref Dice dice, float tilt = 1)
    {
        var inCrown = (centre - s.Heart) / s.Crown;
        var depth = MathF.Min(inCrown.Length(), 1);
        var outwards = depth < .01f ? Vector3.UnitY : inCrown / depth;
        var facing = outwards + new Vector3(dice.Between(-.8f, .8f), dice.Between(-.2f, .9f), dice.Between(-.8f, .8f));
        facing = Vector3.Normalize(facing with { Y = facing.Y * tilt });
        var right = Vector3.Normalize(Vector3.Cross(MathF.Abs(facing.Y) > .9f ? Vector3.UnitX : Vector3.UnitY, facing));
        var up = Vector3.Cross(facing, right);
        var (sin, cos) = MathF.SinCos(dice.Between(0, MathF.Tau));
        (right, up) = (right * cos + up * sin, up * cos - right * sin);
        var half = size * dice.Between(.46f, .6f);
        // Deep and low leaves see less sky, and no two twigs are of one green.
        m.Tint =
            s.Leaf
            * (.46f + .58f * depth * depth)
            * (.86f + .14f * outwards.Y)
            * dice.Between(.84f, 1.1f)
            * new Vector3(dice.Between(.9f, 1.08f), 1, 1);
        var first = m.Mesh.Positions.Count;
        foreach (var (x, y) in new[] { (-1, -1), (-1, 1), (1, 1), (1, -1) })
        {
            var p = centre + (right * x + up * y) * half;
            m.Vertex(
                p,
                Vector3.Normalize((p - s.Heart) / s.Crown + (p - centre) / half * .35f + new Vector3(0, .3f, 0)),
                new Vector2(x * .5f + .5f, y * .5f + .5f),
                .35f + .3f * (1 - depth)
            );
        }
        m.Mesh.Part(s.Foliage).Indices.AddRange([first, first + 1, first + 2, first, first + 2, first + 3]);
    }

    private static Vector3 Middle(IEnumerable<Tip> tips)
    {
        var (sum, count) = (Vector3.Zero, 0);
        foreach (var tip in tips)
            (sum, count) = (sum + tip.At, count + 1);
        return sum / count;
    }

    /// <summary>One of so many places that are spread evenly.</summary>
    private static Vector3 OnSphere(int number, int count)
    {
        var y = 1 - 2 * (number + .5f) / count;
        var (sin, cos) = MathF.SinCos(number * 2.39996f);
        return new Vector3(cos, 0, sin) * MathF.Sqrt(1 - y * y) + Vector3.UnitY * y;
    }
}
