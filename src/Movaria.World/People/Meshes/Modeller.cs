using Movaria.People.Clay;
using Movaria.Rendering;

namespace Movaria.People.Meshes;

/// <summary>A part to be wrapped in triangles.</summary>
internal sealed record Panel(string Slot, Field Solid, Vector3 Low, Vector3 High, float Cell, int Triangles)
{
    /// <summary>Multiplies the colour of the slot at a point.</summary>
    public Func<Vector3, Vector3, Vector3>? Tint { get; init; }

    /// <summary>Where detail matters more than elsewhere.</summary>
    public Func<Vector3, float>? Care { get; init; }
    public Func<Vector3, Grip>? Grip { get; init; }

    /// <summary>Drops triangles whose corners all say yes: skin under clothes.</summary>
    public Func<Vector3, bool>? Hidden { get; init; }

    /// <summary>Which way of unrolling a triangle belongs to, and the texture coordinates there; the second value tells how many tiles go around.</summary>
    public Func<Vector3, int>? Chart { get; init; }
    public Func<int, Vector3, (Vector2 Uv, float Around)>? Map { get; init; }

    /// <summary>Strength of the shade in folds.</summary>
    public float Shade { get; init; } = .55f;

    /// <summary>Gives the normals instead of the solid itself, for a panel that dives under another one.</summary>
    public Field? Slopes { get; init; }

    /// <summary>Takes the shade away where two panels meet, so that they match.</summary>
    public Func<Vector3, float>? ShadeAt { get; init; }
}

/// <summary>Turns solids into meshes that follow the skeleton.</summary>
/// <param name="hold">Finds the joints of a point, unless a panel knows better.</param>
/// <param name="pool">Lends the memory for the work.</param>
/// <param name="levels">Share of a panel's triangles in each level of detail, finest first.</param>
internal sealed class Modeller(Func<Vector3, Grip> hold, ScratchPool pool, params float[] levels)
{
    /// <summary>How far from each other points can be, in metres.</summary>
    private const float Shared = .02f;

    /// <summary>One mesh for each level of detail; coarser ones are thinned from finer ones. Small parts vanish on the way.</summary>
    public SkinnedMesh[] Make(Panel panel)
    {
        using var scratch = new Scratch(pool);
        var skin = Surfacer.Wrap(scratch, panel.Solid, panel.Low, panel.High, panel.Cell);
        var meshes = new SkinnedMesh[levels.Length];
        for (var level = 0; level < levels.Length; level++)
        {
            if (panel.Triangles < level * 380)
            {
                meshes[level] = new SkinnedMesh();
                continue;
            }
            skin = Thinner.Thin(scratch, skin, (int)(panel.Triangles * levels[level]), panel.Care);
            meshes[level] = Finish(panel, skin);
        }
        return meshes;
    }

    /// <summary>Makes the parts side by side and joins them level by level.</summary>
    public SkinnedMesh[] Make(IReadOnlyList<Panel> panels) => Join(MakeEach(panels));

    /// <summary>The levels of each part, for who wants to join them in several ways.</summary>
    public SkinnedMesh[][] MakeEach(IReadOnlyList<Panel> panels)
    {
        var parts = new SkinnedMesh[panels.Count][];
        Parallel.For(0, panels.Count, i => parts[i] = Make(panels[i]));
        return parts;
    }

    /// <summary>Of no parts at all, such as the hair of a bald head, each level is an empty mesh.</summary>
    public SkinnedMesh[] Join(IReadOnlyCollection<SkinnedMesh[]> parts) =>
        [.. levels.Select((_, level) => SkinnedMesh.Join([.. parts.Select(part => part[level])]))];

    private SkinnedMesh Finish(Panel panel, Skin skin)
    {
        var solid = panel.Solid;
        var count = skin.Points.Count;
        var points = new Vector3[count];
        var normals = new Vector3[count];
        var colours = new Vector4[count];
        var holds = new Grip[count];
        var hidden = new bool[count];
        Parallel.For(0, (count + 255) / 256, block =>
        {
            // Points that follow each other mostly lie together, and can share what is near.
            var (near, centre) = (solid, new Vector3(float.MaxValue));
            for (var i = block * 256; i < Math.Min(block * 256 + 256, count); i++)
            {
                if (Vector3.DistanceSquared(skin.Points[i], centre) > Shared * Shared)
                    (near, centre) = (solid.Near(skin.Points[i], .045f + Shared), skin.Points[i]);
                var p = near.Settle(skin.Points[i], 2);
                // A point that jumps belongs to a sharp edge; it is better where it was.
                if (Vector3.Distance(p, skin.Points[i]) > panel.Cell * .8f)
                    p = skin.Points[i];
                var n = Vector3.Normalize((panel.Slopes?.Near(p, .01f) ?? near).Gradient(p, .0012f));
                var tint = panel.Tint?.Invoke(p, n) ?? Vector3.One;
                (points[i], normals[i]) = (p, n);
                colours[i] = new Vector4(tint * Openness(near, p, n, panel.Shade * (panel.ShadeAt?.Invoke(p) ?? 1)), 1);
                holds[i] = panel.Grip?.Invoke(p) ?? hold(p);
                hidden[i] = panel.Hidden?.Invoke(p) ?? false;
            }
        });

        var mesh = new SkinnedMesh();
        mesh.Reserve(count);
        var place = new Dictionary<(int, int, int), int>(count);
        var indices = mesh.Mesh.Part(panel.Slot).Indices;
        indices.EnsureCapacity(skin.Indices.Count);
        for (var i = 0; i < skin.Indices.Count; i += 3)
        {
            int a = skin.Indices[i],
                b = skin.Indices[i + 1],
                c = skin.Indices[i + 2];
            if (hidden[a] && hidden[b] && hidden[c])
                continue;
            var chart = panel.Chart?.Invoke((points[a] + points[b] + points[c]) / 3) ?? 0;
            var start = panel.Map?.Invoke(chart, points[a]).Uv.X ?? 0;
            indices.Add(Place(a, chart, start));
            indices.Add(Place(b, chart, start));
            indices.Add(Place(c, chart, start));
        }
        return mesh;

        // Vertices are doubled where charts meet, and where one closes around the body.
        int Place(int i, int chart, float near)
        {
            var (uv, around) = panel.Map?.Invoke(chart, points[i]) ?? (Vector2.Zero, 0);
            var turn = around > 0 ? (int)MathF.Round((near - uv.X) / around) : 0;
            if (!place.TryGetValue((i, chart, turn), out var at))
                place[(i, chart, turn)] = at = mesh.Add(points[i], normals[i], colours[i], holds[i], uv + new Vector2(turn * around, 0));
            return at;
        }
    }

    /// <summary>Less than 1 where the surroundings close in, which is where little light gets to.</summary>
    private static float Openness(Field solid, Vector3 p, Vector3 n, float strength)
    {
        float closed = 0;
        foreach (var reach in (ReadOnlySpan<float>)[.006f, .016f, .034f])
            closed += MathF.Max(reach - solid.At(p + n * reach), 0) / reach;
        return 1 - Math.Clamp(closed / 3 * 1.25f, 0, 1) * strength;
    }
}
