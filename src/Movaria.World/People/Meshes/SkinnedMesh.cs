/*
 * Holds a mesh together with the joints that move each vertex, and offers ways to build, join,
 * thin out and bend it. Vertices come in through Add or Append, and triangles go straight into the
 * parts of Mesh as vertex numbers. ForGpu packs the grips for bending on the GPU, while Posed does
 * the same bending here. Add and Append don't pack joints, so ForGpu has to come after the last of
 * them.
 */
using System.Runtime.InteropServices;
using Movaria.People.Animation.Rig;
using Movaria.People.Clay;
using Movaria.Rendering.Meshes;

namespace Movaria.People.Meshes;

/// <summary>Up to four joints that move a vertex.</summary>
public readonly record struct Grip(byte A, byte B, byte C, byte D, Vector4 Weights)
{
    public static Grip To(int bone) => new((byte)bone, 0, 0, 0, Vector4.UnitX);
}

/// <summary>A mesh in the modelling posture that follows a skeleton.</summary>
public sealed class SkinnedMesh
{
    public MeshData Mesh { get; private set; } = new();
    /// <summary>
    /// One for each vertex, in the order of the positions; whoever adds a vertex has to add its
    /// grip too.
    /// </summary>
    public List<Grip> Grips { get; private set; } = [];

    /// <summary>
    /// Puts new lists in place instead of clearing the old ones, so mesh data already handed out by
    /// ForGpu keeps its content.
    /// </summary>
    public void DropGeometry() => (Mesh, Grips) = (new MeshData(), []);

    public int Add(Vector3 position, Vector3 normal, Vector4 colour, Grip grip, Vector2 uv = default)
    {
        Mesh.Positions.Add(position);
        Mesh.Normals.Add(normal);
        Mesh.Colors.Add(colour);
        Mesh.Uvs.Add(uv);
        Grips.Add(grip);
        return Mesh.Positions.Count - 1;
    }

    /// <summary>The mesh with its joints packed for the renderer, which bends it on the GPU.</summary>
    public MeshData ForGpu()
    {
        // Cleared first, so that a second call doesn't pack the joints twice. What is returned is
        // the mesh itself, not a copy.
        Mesh.Joints.Clear();
        Mesh.JointWeights.Clear();
        foreach (var g in Grips)
        {
            // Only three weights are rounded, and the first gets what is left of 255. Four weights
            // of .25 become 63, 64, 64, 64, where rounding all four would give 256.
            uint b = (uint)(g.Weights.Y * 255 + .5f),
                c = (uint)(g.Weights.Z * 255 + .5f),
                d = (uint)(g.Weights.W * 255 + .5f);
            Mesh.Joints.Add((uint)g.A | (uint)g.B << 8 | (uint)g.C << 16 | (uint)g.D << 24);
            Mesh.JointWeights.Add(255 - b - c - d | b << 8 | c << 16 | d << 24); // the strongest takes the rounding
        }
        return Mesh;
    }

    /// <summary>A copy that stands as the posture says, for pictures that the GPU has no part in.</summary>
    public MeshData Posed(Skeleton skeleton, Posture posture)
    {
        // Three rows of a matrix for each bone, so bone 2 begins at row 6.
        var rows = new Vector4[Bones.Count * 3];
        posture.WriteMatrices(skeleton, rows);
        var posed = new MeshData();
        for (var i = 0; i < Mesh.Positions.Count; i++)
        {
            // The fourth number is 1 for a place, which takes in the bone's shift, and 0 for a
            // normal, which only turns. Blending shortens normals, so they are normalized again.
            // Colours and texture coordinates aren't copied.
            posed.Positions.Add(Bent(Grips[i], new Vector4(Mesh.Positions[i], 1)));
            posed.Normals.Add(Vector3.Normalize(Bent(Grips[i], new Vector4(Mesh.Normals[i], 0))));
        }

        foreach (var part in Mesh.SubMeshes)
            posed.Part(part.Material).Indices.AddRange(part.Indices);
        return posed;

        Vector3 Bent(Grip grip, Vector4 point)
        {
            var sum = Vector3.Zero;
            foreach (
                var (bone, weight) in ((int, float)[])
                    [(grip.A, grip.Weights.X), (grip.B, grip.Weights.Y), (grip.C, grip.Weights.Z), (grip.D, grip.Weights.W)]
            )
                if (weight > 0)
                    sum +=
                        weight
                        * new Vector3(
                            Vector4.Dot(rows[bone * 3], point),
                            Vector4.Dot(rows[bone * 3 + 1], point),
                            Vector4.Dot(rows[bone * 3 + 2], point)
                        );
            return sum;
        }
    }

    /// <summary>Lists that grow leave many times their size as garbage, and the game stands still while it is collected.</summary>
    public void Reserve(int points)
    {
        Mesh.Positions.EnsureCapacity(points);
        Mesh.Normals.EnsureCapacity(points);
        Mesh.Colors.EnsureCapacity(points);
        Mesh.Uvs.EnsureCapacity(points);
        Grips.EnsureCapacity(points);
    }

    public static SkinnedMesh Join(IReadOnlyCollection<SkinnedMesh> meshes)
    {
        var joined = new SkinnedMesh();
        joined.Reserve(meshes.Sum(mesh => mesh.Grips.Count));
        // Room for each material is made once, for the sum over all meshes, so that Append needn't
        // let the lists grow.
        foreach (var part in meshes.SelectMany(mesh => mesh.Mesh.SubMeshes).GroupBy(part => part.Material))
            joined.Mesh.Part(part.Key).Indices.EnsureCapacity(part.Sum(same => same.Indices.Count));
        foreach (var mesh in meshes)
            joined.Append(mesh);
        return joined;
    }

    public void Append(SkinnedMesh other)
    {
        // Has to be read before the positions are added: it is what the other mesh's vertex
        // numbers are shifted by. With 100 vertices here, its vertex 5 becomes 105.
        var first = Mesh.Positions.Count;
        Mesh.Positions.AddRange(other.Mesh.Positions);
        Mesh.Normals.AddRange(other.Mesh.Normals);
        Mesh.Colors.AddRange(other.Mesh.Colors);
        Mesh.Uvs.AddRange(other.Mesh.Uvs);
        Grips.AddRange(other.Grips);
        foreach (var part in other.Mesh.SubMeshes)
        {
            var indices = Mesh.Part(part.Material).Indices;
            indices.EnsureCapacity(indices.Count + part.Indices.Count);
            foreach (var i in CollectionsMarshal.AsSpan(part.Indices))
                indices.Add(i + first);
        }
    }

    /// <summary>A copy without the triangles that lie deep inside other solids: skin under clothes.</summary>
    public SkinnedMesh Without(Field[] solids, float deep)
    {
        // With nothing to hide under, the caller gets this very mesh and not a copy, so changing
        // the result would change both.
        if (solids.Length == 0)
            return this;
        var points = Mesh.Positions;
        var hidden = new bool[points.Count];
        // Blocks of 256 points run side by side; each writes only its own entries, so no lock is
        // needed.
        Parallel.For(0, (points.Count + 255) / 256, block =>
        {
            for (var i = block * 256; i < Math.Min(block * 256 + 256, points.Count); i++)
                foreach (var solid in solids)
                    if (solid.At(points[i]) < -deep)
                    {
                        hidden[i] = true;
                        break;
                    }
        });
        var result = new SkinnedMesh();
        // An estimate: hidden corners of triangles that stay are added as well.
        result.Reserve(points.Count - hidden.AsSpan().Count(true));
        var place = new int[points.Count];
        foreach (var part in Mesh.SubMeshes)
        {
            var indices = result.Mesh.Part(part.Material).Indices;
            indices.EnsureCapacity(part.Indices.Count);
            for (var i = 0; i < part.Indices.Count; i += 3)
            {
                int a = part.Indices[i],
                    b = part.Indices[i + 1],
                    c = part.Indices[i + 2];
                // One visible corner keeps the triangle, so skin goes on a little way under the
                // edge of the cloth.
                if (hidden[a] && hidden[b] && hidden[c])
                    continue;
                indices.Add(Place(a));
                indices.Add(Place(b));
                indices.Add(Place(c));
            }
        }
        return result;

        int Place(int i)
        {
            // Zero means not placed yet, so numbers are stored one higher. A vertex is copied at
            // its first use and shared from then on, also between parts; those that no remaining
            // triangle uses are left behind.
            if (place[i] == 0)
                place[i] = result.Add(points[i], Mesh.Normals[i], Mesh.Colors[i], Grips[i], Mesh.Uvs[i]) + 1;
            return place[i] - 1;
        }
    }
}
