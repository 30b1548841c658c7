using Movaria.People.Animation.Rig;
using Movaria.People.Clay;
using Movaria.People.Meshes;

namespace Movaria.People.Figure;

/// <summary>
/// A see-through band on the skin in which hair thins out. Without it the modelled mass would end in one clean line, like a cap.
/// All places are around the point between the eyes.
/// </summary>
internal sealed class HairFringe(Field hair, Field head, BodyPlan plan)
{
    public const string Slot = "Hairline";

    private const float Spacing = .0012f,
        Lift = .0003f;

    /// <summary>As far back as the temples, in front of the ears.</summary>
    private const float Back = .020f;

    /// <summary>A beard's band begins at the sideburns and ends under the nose.</summary>
    private const float Sideburns = .012f,
        Nose = .003f;
    private const int MostSteps = 300;

    /// <summary>The rows of the band: share of its length on the skin, below 0 under the hair, and how dense the hair is there.</summary>
    private static readonly (float Way, float Density)[] Rows = [(-.25f, .6f), (.05f, .85f), (.4f, .45f), (1, 0)];

    private readonly SkinnedMesh _mesh = new();
    private Dice _dice = new(7);

    /// <summary>On the forehead, from temple to temple.</summary>
    public SkinnedMesh AroundForehead()
    {
        if (FindStart() is { } start)
            Follow(start, p => p.Z > Back);
        return _mesh;
    }

    /// <summary>Above a beard, over both cheeks.</summary>
    public SkinnedMesh AboveBeard()
    {
        foreach (var side in (int[])[-1, 1])
            Follow(OnEdge(head.Settle(new Vector3(side * .06f, -.03f, .035f), 6)), p => p.Z > Sideburns && p.X * side > Nose);
        return _mesh;
    }

    private void Follow(Vector3 start, Func<Vector3, bool> isOn)
    {
        foreach (var way in (int[])[-1, 1])
        {
            var p = start;
            for (var i = 0; i < MostSteps && isOn(p); i++)
            {
                var (normal, down) = Frame(p);
                AddColumn(p, down, isFirst: i == 0);
                p = OnEdge(p + Vector3.Cross(normal, down) * way * Spacing);
            }
        }
    }

    /// <summary>In the middle of the forehead, from the brows upwards.</summary>
    private Vector3? FindStart()
    {
        for (var y = .035f; y < .11f; y += .001f)
        {
            var p = head.Settle(new Vector3(0, y, .08f), 6);
            if (hair.At(p) < 0)
                return OnEdge(p);
        }

        return null;
    }

    /// <summary>The skin's normal, and the way on it that leads out of the hair. Single locks don't turn it, or the columns would cross.</summary>
    private (Vector3 Normal, Vector3 Down) Frame(Vector3 p)
    {
        var normal = Vector3.Normalize(head.Gradient(p, .002f));
        var slope = hair.Gradient(p, .009f);
        return (normal, Vector3.Normalize(slope - normal * Vector3.Dot(slope, normal)));
    }

    private Vector3 OnEdge(Vector3 p)
    {
        for (var i = 0; i < 3; i++)
            p = head.Settle(p - Frame(p).Down * (hair.At(p) / hair.Gradient(p, .002f).Length()), 1);
        return p;
    }

    private void AddColumn(Vector3 edge, Vector3 down, bool isFirst)
    {
        // Strands end in tufts, and no two of one are of a length.
        var tuft = .5f + .5f * MathF.Sin(edge.X * 260 + edge.Y * 190 + 1.5f * MathF.Sin(edge.X * 90));
        var length = .006f + .004f * tuft + .004f * _dice.Next();
        var thickness = _dice.Between(.75f, 1);
        var first = _mesh.Grips.Count;
        foreach (var (way, density) in Rows)
        {
            var p = head.Settle(edge + down * way * length, 2);
            var normal = Vector3.Normalize(head.Gradient(p, .002f));
            var colour = new Vector4(1, 1, 1, density * (way > 0 ? thickness : 1));
            _mesh.Add(plan.FromHead(p + normal * Lift), normal, colour, Grip.To((int)Bone.Head));
        }

        if (isFirst)
            return;
        var indices = _mesh.Mesh.Part(Slot).Indices;
        for (var i = first; i < first + Rows.Length - 1; i++)
            indices.AddRange([i, i + 1, i - Rows.Length, i - Rows.Length, i + 1, i + 1 - Rows.Length]);
    }
}
