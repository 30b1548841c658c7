using Movaria.People.Clay;
using Movaria.People.Figure;
using Movaria.People.Meshes;

namespace Movaria.People.Face;

/// <summary>Lays thin sheets of triangles on a face, for what the clay can't hold: crisp edges and other materials.</summary>
internal sealed class FaceSheets(BodyPlan plan, Field head, Grips grips)
{
    /// <param name="Shade">Multiplies the colour of the slot.</param>
    public readonly record struct Corner(Vector3 Point, Vector3 Normal, Vector3 Shade, Grip Grip)
    {
        public Corner(Vector3 point, Vector3 normal, float shade, Grip grip)
            : this(point, normal, new Vector3(shade), grip) { }
    }

    public SkinnedMesh Mesh { get; } = new();

    /// <summary>A point on the face in front of the given place, lifted a little.</summary>
    public (Vector3 Point, Vector3 Normal) OnFace(float x, float y, float lift)
    {
        var p = new Vector3(x, y, .13f);
        for (var i = 0; i < 40; i++)
        {
            var d = head.At(p);
            if (d < .00005f)
                break;
            p.Z -= d * .8f;
        }
        var n = Vector3.Normalize(head.Gradient(p, .001f));
        return (p + n * lift, n);
    }

    public Grip Hold(Vector3 p) => grips.At(plan.FromHead(p));

    /// <param name="at">Both its numbers run from 0 to 1, along the columns and the rows.</param>
    public void Add(string slot, int columns, int rows, Func<float, float, Corner> at)
    {
        var first = Mesh.Grips.Count;
        for (var r = 0; r <= rows; r++)
        for (var c = 0; c <= columns; c++)
        {
            var (p, n, shade, grip) = at(c / (float)columns, r / (float)rows);
            Mesh.Add(plan.FromHead(p), n, new Vector4(Vector3.Clamp(shade, Vector3.Zero, Vector3.One), 1), grip);
        }
        var indices = Mesh.Mesh.Part(slot).Indices;
        var points = Mesh.Mesh.Positions;
        for (var r = 0; r < rows; r++)
        for (var c = 0; c < columns; c++)
        {
            int a = first + r * (columns + 1) + c,
                b = a + 1,
                d = a + columns + 1,
                e = d + 1;
            Face(a, b, e);
            Face(a, e, d);
        }

        void Face(int a, int b, int c)
        {
            var normal = Vector3.Cross(points[b] - points[a], points[c] - points[a]);
            if (normal.LengthSquared() < 1e-16f)
                return;
            if (Vector3.Dot(normal, Mesh.Mesh.Normals[a] + Mesh.Mesh.Normals[b] + Mesh.Mesh.Normals[c]) < 0)
                (b, c) = (c, b);
            indices.AddRange([a, b, c]);
        }
    }
}
