namespace Movaria.Rendering.Meshes;

/// <summary>Geometry as every generator hands it over: left-handed, Y up, metres.</summary>
public sealed class MeshData
{
    public List<Vector3> Positions = [];
    public List<Vector3> Normals = [];
    public List<Vector2> Uvs = [];

    /// <summary>Optional, white when empty. Plants keep their stiffness in W (1 = does not sway).</summary>
    public List<Vector4> Colors = [];

    /// <summary>Optional: four joints a vertex, a byte each. Empty for meshes that do not bend.</summary>
    public List<uint> Joints = [];

    /// <summary>How much each joint holds the vertex, a byte each, 255 in sum.</summary>
    public List<uint> JointWeights = [];
    public List<SubMesh> SubMeshes = [];

    /// <summary>Vertices that coarser forms keep. No gap opens where a surface goes on in another mesh, and badges don't fall apart.</summary>
    public HashSet<int> Kept = [];

    /// <summary>Vertices of what lies on another surface, and would vanish into coarser forms of it: see <see cref="LieOnTop"/>.</summary>
    public HashSet<int> OnTop = [];

    /// <summary>Vertices of what is left out where it would be thinner than a pixel: see <see cref="VanishAfar"/>.</summary>
    public HashSet<int> Fine = [];

    public SubMesh Part(string material)
    {
        foreach (var part in SubMeshes)
            if (part.Material == material)
                return part;
        var added = new SubMesh(material, []);
        SubMeshes.Add(added);
        return added;
    }

    public int AddVertex(Vector3 position, Vector3 normal, Vector2 uv = default)
    {
        Positions.Add(position);
        Normals.Add(normal);
        Uvs.Add(uv);
        return Positions.Count - 1;
    }

    /// <summary>The same vertex again, elsewhere on its texture.</summary>
    public int AddCopy(int vertex, Vector2 uv)
    {
        int copy = AddVertex(Positions[vertex], Normals[vertex], uv);
        if (Kept.Contains(vertex))
            Kept.Add(copy);
        if (OnTop.Contains(vertex))
            OnTop.Add(copy);
        if (Fine.Contains(vertex))
            Fine.Add(copy);
        return copy;
    }

    /// <summary>Makes room for so many more vertices.</summary>
    public void Reserve(int vertices)
    {
        Positions.EnsureCapacity(Positions.Count + vertices);
        Normals.EnsureCapacity(Positions.Count + vertices);
        Uvs.EnsureCapacity(Positions.Count + vertices);
    }

    /// <summary>For badges, handles and lines on paint: all of this mesh lies on another surface.</summary>
    /// <param name="keepsShape">Its coarser forms are no coarser: for small things on the player's car, which he always sees.</param>
    public MeshData LieOnTop(bool keepsShape = false)
    {
        OnTop = [.. Enumerable.Range(0, Positions.Count)];
        if (keepsShape)
            Kept = [.. OnTop];
        return this;
    }

    /// <summary>For seams, strips and slats of a few millimetres: from some metres away, a row of dots would be left of them.</summary>
    public MeshData VanishAfar()
    {
        Fine = [.. Enumerable.Range(0, Positions.Count)];
        return this;
    }

    /// <summary>Appends a copy of another mesh, without its colours and joints; a mirroring transform keeps the winding right.</summary>
    public void Append(MeshData other, Matrix4x4 transform)
    {
        int offset = Positions.Count;
        bool mirrored = transform.GetDeterminant() < 0;
        Reserve(other.Positions.Count);
        for (int i = 0; i < other.Positions.Count; i++)
        {
            Positions.Add(Vector3.Transform(other.Positions[i], transform));
            Normals.Add(Vector3.Normalize(Vector3.TransformNormal(other.Normals[i], transform)));
            Uvs.Add(other.Uvs[i]);
        }

        foreach (int vertex in other.Kept)
            Kept.Add(offset + vertex);
        foreach (int vertex in other.OnTop)
            OnTop.Add(offset + vertex);
        foreach (int vertex in other.Fine)
            Fine.Add(offset + vertex);
        foreach (var sub in other.SubMeshes)
        {
            var target = Part(sub.Material).Indices;
            target.EnsureCapacity(target.Count + sub.Indices.Count);
            for (int i = 0; i < sub.Indices.Count; i += 3)
            {
                target.Add(offset + sub.Indices[i]);
                target.Add(offset + sub.Indices[i + (mirrored ? 2 : 1)]);
                target.Add(offset + sub.Indices[i + (mirrored ? 1 : 2)]);
            }
        }
    }

    public void Append(MeshData other) => Append(other, Matrix4x4.Identity);

    /// <summary>Empties it, but keeps the room for the next mesh.</summary>
    public void Clear()
    {
        Positions.Clear();
        Normals.Clear();
        Uvs.Clear();
        Colors.Clear();
        Joints.Clear();
        JointWeights.Clear();
        SubMeshes.Clear();
        Kept.Clear();
        OnTop.Clear();
        Fine.Clear();
    }

    /// <summary>The same thing for the other side: left wheels from right ones.</summary>
    public MeshData Mirrored()
    {
        var mirrored = new MeshData();
        mirrored.Append(this, Matrix4x4.CreateScale(-1, 1, 1));
        return mirrored;
    }
}

/// <summary>Triangles of one material, clockwise seen from the front.</summary>
public sealed record SubMesh(string Material, List<int> Indices);
