using Movaria.Rendering.Meshes;

namespace Movaria.Cars.Drawing;

/// <summary>A small picture of meshes on a clear ground, drawn without the renderer and so on any thread.</summary>
public sealed class MeshSketch
{
    /// <summary>Samples along each edge of a pixel.</summary>
    private const int Fine = 2;

    private static readonly Vector3 Light = Vector3.Normalize(new(-0.4f, 0.75f, -0.55f)),
        Glint = Vector3.Normalize(Light - Vector3.UnitZ);

    private readonly int _columns,
        _rows;
    private readonly Matrix4x4 _turn;
    private Vector4[] _colours;
    private float[] _depths;
    private Vector2 _centre;
    private float _zoom = 1;

    /// <param name="around">Degrees: 0 looks at the front of a car, 90 at its right side.</param>
    /// <param name="above">Degrees over the horizon.</param>
    public MeshSketch(int width, int height, float around, float above)
    {
        (_columns, _rows) = (width * Fine, height * Fine);
        _turn = Matrix4x4.CreateRotationY(float.DegreesToRadians(180 - around)) * Matrix4x4.CreateRotationX(float.DegreesToRadians(-above));
        _colours = new Vector4[_columns * _rows];
        _depths = new float[_colours.Length];
        SendToBack();
    }

    /// <summary>Chooses the view in which all of these fill the given share of the picture.</summary>
    public void Frame(IEnumerable<MeshData> meshes, float fill)
    {
        Vector2 low = new(float.MaxValue),
            high = new(float.MinValue);
        foreach (var position in meshes.SelectMany(mesh => mesh.Positions))
        {
            var seen = Vector3.Transform(position, _turn).AsVector2();
            (low, high) = (Vector2.Min(low, seen), Vector2.Max(high, seen));
        }

        if (low.X < high.X)
            (_centre, _zoom) = ((low + high) / 2, fill * MathF.Min(_columns / (high.X - low.X), _rows / (high.Y - low.Y)));
    }

    public MeshSketch Copy()
    {
        var copy = (MeshSketch)MemberwiseClone();
        (copy._colours, copy._depths) = ([.. _colours], [.. _depths]);
        return copy;
    }

    /// <param name="colourOf">Red, green, blue and alpha of a material as the picture is to show it.</param>
    public void Draw(MeshData mesh, Func<string, Vector4> colourOf)
    {
        var corners = new Corner[mesh.Positions.Count];
        for (int i = 0; i < corners.Length; i++)
        {
            var seen = Vector3.Transform(mesh.Positions[i], _turn);
            var at = new Vector2(_columns / 2f + (seen.X - _centre.X) * _zoom, _rows / 2f - (seen.Y - _centre.Y) * _zoom);
            corners[i] = new Corner(at, seen.Z, Vector3.TransformNormal(mesh.Normals[i], _turn));
        }

        foreach (var (material, indices) in mesh.SubMeshes)
        {
            var colour = colourOf(material);
            for (int i = 0; i < indices.Count; i += 3)
                Fill(corners[indices[i]], corners[indices[i + 1]], corners[indices[i + 2]], colour);
        }
    }

    /// <summary>Lets what has been drawn so far fade away towards the edges.</summary>
    public void FadeOut()
    {
        for (int i = 0; i < _colours.Length; i++)
        {
            float x = (i % _columns + 0.5f) / _columns,
                y = (i / _columns + 0.5f) / _rows;
            _colours[i] *= MathF.Min(1, 6 * MathF.Min(x, 1 - x)) * MathF.Min(1, 6 * MathF.Min(y, 1 - y));
        }
    }

    /// <summary>What has been drawn so far hides nothing of what is drawn next.</summary>
    public void SendToBack() => Array.Fill(_depths, float.MaxValue);

    /// <summary>Four bytes a pixel, the colours multiplied by alpha.</summary>
    public byte[] ToRgba()
    {
        var sums = new Vector4[_colours.Length / (Fine * Fine)];
        for (int i = 0; i < _colours.Length; i++)
            sums[i / _columns / Fine * (_columns / Fine) + i % _columns / Fine] += _colours[i];

        var bytes = new byte[sums.Length * 4];
        for (int i = 0; i < bytes.Length; i++)
            bytes[i] = (byte)(sums[i / 4][i % 4] * 255 / (Fine * Fine));
        return bytes;
    }

    private void Fill(in Corner a, in Corner b, in Corner c, Vector4 colour)
    {
        float area = Vector2.Cross(b.At - a.At, c.At - a.At);
        if (MathF.Abs(area) < 1e-6f)
            return;

        var low = Vector2.Max(Vector2.Min(a.At, Vector2.Min(b.At, c.At)), Vector2.Zero);
        var high = Vector2.Min(Vector2.Max(a.At, Vector2.Max(b.At, c.At)), new Vector2(_columns - 1, _rows - 1));
        for (int y = (int)MathF.Ceiling(low.Y); y <= high.Y; y++)
        {
            for (int x = (int)MathF.Ceiling(low.X); x <= high.X; x++)
            {
                var at = new Vector2(x, y);
                float ofA = Vector2.Cross(b.At - at, c.At - at) / area,
                    ofB = Vector2.Cross(c.At - at, a.At - at) / area,
                    ofC = 1 - ofA - ofB,
                    depth = ofA * a.Depth + ofB * b.Depth + ofC * c.Depth;
                int i = y * _columns + x;
                if (ofA < 0 || ofB < 0 || ofC < -1e-5f || depth > _depths[i])
                    continue;

                _depths[i] = depth;
                _colours[i] = Shaded(colour, ofA * a.Normal + ofB * b.Normal + ofC * c.Normal);
            }
        }
    }

    private static Vector4 Shaded(Vector4 colour, Vector3 normal)
    {
        normal /= (normal.Z > 0 ? -1 : 1) * MathF.Max(1e-6f, normal.Length());
        float lit = 0.42f + 0.62f * MathF.Max(0, Vector3.Dot(normal, Light)),
            glint = 0.3f * MathF.Pow(MathF.Max(0, Vector3.Dot(normal, Glint)), 24);
        return new Vector4(Vector3.Min(colour.AsVector3() * lit + new Vector3(glint), Vector3.One), 1) * colour.W;
    }

    private readonly record struct Corner(Vector2 At, float Depth, Vector3 Normal);
}
