using Movaria.Rendering.Meshes;

namespace Movaria.Game.Scenarios.Maps;

/// <summary>
/// Throws a picture onto a mesh, as a slide projector does. What the picture falls on is cut out and laid just over the
/// surface.
/// </summary>
public sealed record DecalProjector
{
    /// <summary>The cosine beyond which a surface is hit too flatly to show anything but streaks.</summary>
    private const float Grazing = 0.15f;

    /// <summary>It looks along its forward axis, in the space of the mesh.</summary>
    public required Pose Place { get; init; }

    /// <summary>Width and height of the picture, and how far it reaches.</summary>
    public required Vector3 Size { get; init; }

    /// <summary>The picture's corner on its sheet, and its size there.</summary>
    public Vector4 Uv { get; init; } = new(0, 0, 1, 1);

    /// <summary>Metres between the surface and the picture.</summary>
    public float Lift { get; init; } = 0.002f;

    public MeshData Project(MeshData surface)
    {
        var mesh = new MeshData();
        var indices = mesh.Part("SignFace").Indices;
        var turn = Quaternion.Conjugate(Place.Rotation);
        Corner[] corners =
        [
            .. surface.Positions.Select(
                (at, i) => new Corner(Vector3.Transform(at - Place.Position, turn), Vector3.Transform(surface.Normals[i], turn))
            ),
        ];
        // Triangles that needn't be cut share their corners, as those of the surface do.
        int[] placed = new int[corners.Length];
        List<Corner> face = [],
            cut = [];
        foreach (var part in surface.SubMeshes)
        {
            for (int i = 0; i < part.Indices.Count; i += 3)
            {
                var (a, b, c) = (corners[part.Indices[i]], corners[part.Indices[i + 1]], corners[part.Indices[i + 2]]);
                if (IsMissed(a.At, b.At, c.At))
                    continue;
                if (IsWhole(a.At) && IsWhole(b.At) && IsWhole(c.At))
                {
                    indices.AddRange([Shared(part.Indices[i]), Shared(part.Indices[i + 1]), Shared(part.Indices[i + 2])]);
                    continue;
                }

                face.Clear();
                face.AddRange([a, b, c]);
                Clip(Vector3.UnitX, Size.X / 2);
                Clip(-Vector3.UnitX, Size.X / 2);
                Clip(Vector3.UnitY, Size.Y / 2);
                Clip(-Vector3.UnitY, Size.Y / 2);
                Add();
            }
        }

        return mesh;

        void Clip(Vector3 outwards, float limit)
        {
            cut.Clear();
            for (int i = 0; i < face.Count; i++)
            {
                var (from, to) = (face[i], face[(i + 1) % face.Count]);
                float before = limit - Vector3.Dot(from.At, outwards),
                    after = limit - Vector3.Dot(to.At, outwards);
                if (before >= 0)
                    cut.Add(from);
                if (before >= 0 != after >= 0)
                    cut.Add(Corner.Between(from, to, before / (before - after)));
            }

            (face, cut) = (cut, face);
        }

        void Add()
        {
            int first = mesh.Positions.Count;
            foreach (var corner in face)
                AddVertex(corner);
            for (int i = 2; i < face.Count; i++)
                indices.AddRange([first, first + i - 1, first + i]);
        }

        int Shared(int corner)
        {
            if (placed[corner] == 0)
                placed[corner] = AddVertex(corners[corner]) + 1;
            return placed[corner] - 1;
        }

        int AddVertex(Corner corner)
        {
            var share = new Vector2(corner.At.X / Size.X, corner.At.Y / Size.Y) + new Vector2(0.5f);
            var outwards = Vector3.Transform(Vector3.Normalize(corner.Normal), Place.Rotation);
            return mesh.AddVertex(
                Place.Position + Vector3.Transform(corner.At, Place.Rotation) + outwards * Lift,
                outwards,
                new Vector2(Uv.X, Uv.Y) + share * new Vector2(Uv.Z, Uv.W)
            );
        }
    }

    private bool IsWhole(Vector3 at) => MathF.Abs(at.X) <= Size.X / 2 && MathF.Abs(at.Y) <= Size.Y / 2;

    /// <summary>Quick, since that is the fate of nearly all triangles.</summary>
    private bool IsMissed(Vector3 a, Vector3 b, Vector3 c)
    {
        var (low, high) = (Vector3.Min(a, Vector3.Min(b, c)), Vector3.Max(a, Vector3.Max(b, c)));
        if (high.X < -Size.X / 2 || low.X > Size.X / 2 || high.Y < -Size.Y / 2 || low.Y > Size.Y / 2 || high.Z < 0 || low.Z > Size.Z)
            return true;

        var normal = Vector3.Cross(b - a, c - a);
        return -normal.Z <= Grazing * normal.Length();
    }

    private readonly record struct Corner(Vector3 At, Vector3 Normal)
    {
        public static Corner Between(Corner from, Corner to, float share) =>
            new(Vector3.Lerp(from.At, to.At, share), Vector3.Lerp(from.Normal, to.Normal, share));
    }
}
