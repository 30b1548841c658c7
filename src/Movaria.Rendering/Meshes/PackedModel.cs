namespace Movaria.Rendering.Meshes;

/// <summary>
/// Geometry in the layout that the GPU takes: two thirds of the size of <see cref="MeshData"/>, and uploaded by a mere
/// copy. Any thread may pack.
/// </summary>
public sealed class PackedModel
{
    /// <param name="levels">Levels of detail, finest first.</param>
    public PackedModel(params IReadOnlyList<MeshData> levels)
    {
        string[] slots = [.. levels.SelectMany(level => level.SubMeshes).Select(part => part.Material).Distinct()];
        Slots = slots;
        (Centre, Half, Radius) = Measure(levels[0].Positions);
        Levels = [.. levels.Select(level => new PackedMesh(level, slots, Radius))];
    }

    /// <summary>As <see cref="ModelFile"/> has it.</summary>
    internal PackedModel(string[] slots, Vector3 centre, Vector3 half, float radius, PackedMesh[] levels) =>
        (Slots, Centre, Half, Radius, Levels) = (slots, centre, half, radius, levels);

    public static PackedModel Empty { get; } = new(new MeshData());

    /// <summary>The names of the materials.</summary>
    public IReadOnlyList<string> Slots { get; }
    public Vector3 Centre { get; }
    public float Radius { get; }

    /// <summary>Half the size of the box around it.</summary>
    public Vector3 Half { get; }

    /// <summary>Only near cars and people have one.</summary>
    public GroundShade? GroundShade { get; init; }
    public int LevelCount => Levels.Length;
    public bool IsEmpty => Levels[0].Indices.Length == 0;

    /// <summary>Those of the finest level.</summary>
    public IEnumerable<(string Material, Vector3 A, Vector3 B, Vector3 C)> Triangles
    {
        get
        {
            var (vertices, indices) = (Levels[0].Vertices, Levels[0].Indices);
            for (var i = 0; i < indices.Length; i += 3)
                yield return (
                    Slots[vertices[indices[i]].Slot],
                    vertices[indices[i]].Position,
                    vertices[indices[i + 1]].Position,
                    vertices[indices[i + 2]].Position
                );
        }
    }

    internal PackedMesh[] Levels { get; private set; }

    /// <summary>Its buffers, if <see cref="BuffersAhead"/> has filled them.</summary>
    internal MeshBuffers[]? Ready { get; set; }

    /// <summary>Saves making coarser forms, for what is looked at from near by and soon replaced.</summary>
    public PackedModel KeepWhole()
    {
        foreach (var level in Levels)
            level.KeepWhole();
        return this;
    }

    /// <summary>Makes the coarser forms now, for what isn't worth a place in <see cref="KeptForms"/>; otherwise its first frame would wait for them.</summary>
    /// <param name="pool">Lends the memory for the work.</param>
    public void MakeForms(ScratchPool pool) => Parallel.ForEach(Levels, level => level.MakeForms(pool));

    /// <summary>Leaves out triangles and vertices that only matter where less than this can be seen: for what is never looked at from close by.</summary>
    /// <param name="error">Metres by which the surface may be off.</param>
    public void Coarsen(float error)
    {
        foreach (var level in Levels)
            level.Coarsen(error);
    }

    /// <summary>Leaves it empty: for a large one that has been uploaded and won't be again.</summary>
    public void DropGeometry() => Levels = Empty.Levels;

    /// <summary>For the one who will free them.</summary>
    internal MeshBuffers[]? TakeReady()
    {
        var ready = Ready;
        Ready = null;
        return ready;
    }

    private static (Vector3 Centre, Vector3 Half, float Radius) Measure(List<Vector3> points)
    {
        Vector3 low = new(float.MaxValue),
            high = new(float.MinValue);
        foreach (var p in points)
            (low, high) = (Vector3.Min(low, p), Vector3.Max(high, p));
        var centre = (low + high) / 2;
        var squared = 0f;
        foreach (var p in points)
            squared = MathF.Max(squared, Vector3.DistanceSquared(centre, p));
        return (centre, (high - low) / 2, MathF.Sqrt(squared));
    }
}
