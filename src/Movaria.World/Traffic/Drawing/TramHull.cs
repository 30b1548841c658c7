using Movaria.Rendering.Meshes;

namespace Movaria.Traffic.Drawing;

/// <summary>
/// The skin of one car of a tram: a cross-section drawn along its length, with rounded ends, and cut into paint, glass
/// and doorways by place.
/// </summary>
/// <param name="section">Its right half from the skirt to the ridge: half width and height.</param>
/// <param name="ends">Where the straight sides end, behind and in front.</param>
/// <param name="roundness">2 makes an end as round as a ball, more of it a box with rounded corners.</param>
/// <param name="reach">How far an end stands out, by height; null for one that is cut off flat.</param>
internal sealed class TramHull(
    Vector2[] section,
    (float Back, float Front) ends,
    float roundness,
    Func<float, float>? back,
    Func<float, float>? front
)
{
    private const int EndSteps = 9;

    /// <summary>Metres between the skin and the lining.</summary>
    private const float Wall = 0.05f;

    /// <param name="cuts">Edges of windows and doors along the sides, so that faces end there.</param>
    /// <param name="materialAt">By the middle of a face; an empty name leaves a hole.</param>
    public void AddTo(MeshData mesh, IEnumerable<float> cuts, Func<Vector3, string> materialAt, bool isLining = false)
    {
        var rings = new List<Vector3[]>();
        if (back is not null)
            for (var i = EndSteps; i > 0; i--)
                rings.Add(Ring(back, -1, i / (float)EndSteps, isLining));
        foreach (var z in cuts.Append(ends.Back).Append(ends.Front).Where(z => z >= ends.Back && z <= ends.Front).Distinct().Order())
            rings.Add(Ring(_ => 0, 0, 0, isLining, z));
        if (front is not null)
            for (var i = 1; i <= EndSteps; i++)
                rings.Add(Ring(front, 1, i / (float)EndSteps, isLining));

        var skin = new MeshData();
        new Shape().Loft(rings, closedRing: false).AddTo(skin, "", 32, inward: isLining);
        var faces = skin.SubMeshes[0].Indices;
        var offset = mesh.Positions.Count;
        for (var i = 0; i < skin.Positions.Count; i++)
            mesh.AddVertex(skin.Positions[i], skin.Normals[i]);
        for (var i = 0; i < faces.Count; i += 3)
        {
            var middle = (skin.Positions[faces[i]] + skin.Positions[faces[i + 1]] + skin.Positions[faces[i + 2]]) / 3;
            if (materialAt(middle) is { Length: > 0 } material)
                mesh.Part(material).Indices.AddRange([faces[i] + offset, faces[i + 1] + offset, faces[i + 2] + offset]);
        }
    }

    /// <summary>A point of the rounded front, for lamps.</summary>
    public Vector3 OnFront(float x, float y)
    {
        var cos = MathF.Pow(MathF.Abs(x) / WidthAt(y), roundness / 2);
        return new Vector3(x, y, ends.Front + front!(y) * MathF.Pow(MathF.Sqrt(1 - cos * cos), 2 / roundness));
    }

    private float WidthAt(float y)
    {
        var i = 0;
        while (i < section.Length - 2 && section[i + 1].Y < y)
            i++;
        var (a, b) = (section[i], section[i + 1]);
        return float.Lerp(a.X, b.X, Math.Clamp((y - a.Y) / (b.Y - a.Y), 0, 1));
    }

    private Vector3[] Ring(Func<float, float> reach, int end, float share, bool isLining, float? at = null)
    {
        var (sin, cos) = MathF.SinCos(share * MathF.PI / 2);
        var (wide, deep) = (MathF.Pow(MathF.Max(0, cos), 2 / roundness), MathF.Pow(sin, 2 / roundness));
        var z = at ?? (end < 0 ? ends.Back : ends.Front);
        var inset = isLining ? Wall : 0;
        Vector3 Point(Vector2 p, int side) =>
            new(side * MathF.Max(0, p.X - inset) * wide, p.Y - (p.Y > 2 ? inset : 0), z + end * MathF.Max(0, reach(p.Y) - inset) * deep);
        // From the left skirt over the roof to the right one.
        return [.. section.Select(p => Point(p, -1)), .. section.Reverse().Skip(section[^1].X == 0 ? 1 : 0).Select(p => Point(p, 1))];
    }
}
