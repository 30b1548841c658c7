namespace Movaria.Rendering.Meshes;

/// <summary>Triangles of one material that lie together.</summary>
/// <param name="Forms">Where they are in <see cref="MeshForms.Indices"/>, for each form.</param>
internal sealed record MeshPart(int Slot, int Cell, Vector3 Low, Vector3 High, IndexRange[] Forms);

/// <summary>
/// The triangles of a mesh: all of them, and fewer and fewer for the distance. The forms share their vertices. Which one
/// is drawn depends on the size of a pixel there, so that nobody sees them change.
/// </summary>
internal sealed class MeshForms
{
    /// <summary>The whole one included.</summary>
    public const int Most = 8;

    private const float FinestError = .001f;

    /// <summary>Metres. Forms that are off by so much are drawn 40 m away and in shadows: there nobody sees a gap between two meshes.</summary>
    public const float GapsUnseen = FinestError * 128;

    /// <summary>Metres. Forms that are off by so much have no <see cref="MeshData.Fine"/> details any more.</summary>
    private const float FineUnseen = FinestError * 4;

    /// <summary>A coarser form must save so much to be worth its memory.</summary>
    private const float MostLeft = .7f;

    /// <summary>What is less than this costs no more than the draw call.</summary>
    private const int FewTriangles = 24;

    /// <summary>Metres. Blocks of the city fall into cells, so that those out of view can be left out.</summary>
    private const float LargeRadius = 30,
        CellSize = 64;

    /// <param name="radius">Of the model, which may be larger than this mesh.</param>
    /// <param name="kept">As <see cref="MeshData.Kept"/>.</param>
    /// <param name="fine">As <see cref="MeshData.Fine"/>.</param>
    /// <param name="most">How many forms it may get, the whole one included.</param>
    /// <param name="pool">Lends the memory for the work.</param>
    public MeshForms(PackedVertex[] vertices, int[] indices, float radius, int[] kept, int[] fine, int most = Most, ScratchPool? pool = null)
    {
        int[]? cells = null;
        if (radius > LargeRadius)
            cells = SortByCell(vertices, indices = [.. indices], MathF.Max(CellSize, radius / 5));
        var (errors, forms) = (new List<float> { 0 }, new List<int> { 0, indices.Length });
        var (parts, starts) = Split(vertices, indices, cells);
        List<int[]> ends = [starts];
        Indices = indices;
        if (most > 1 && indices.Length >= FewTriangles * 3)
        {
            using var scratch = new Scratch(pool);
            var simplifier = new Simplifier(scratch, vertices, indices, cells, kept);
            // Each form has less than so many of the one before.
            var all = scratch.Take<int>((int)(indices.Length / (1 - MostLeft)) + 1 + (fine.Length > 0 ? indices.Length : 0));
            indices.CopyTo(all, 0);
            var isFine = scratch.Take<bool>(vertices.Length);
            foreach (var vertex in fine)
                isFine[vertex] = true;
            for (var error = FinestError; errors.Count < most && error < Simplifier.MostError; error *= 2)
            {
                if (error >= GapsUnseen)
                    simplifier.Release();
                simplifier.Reduce(error);
                var isFirstWithoutFine = fine.Length > 0 && error == FineUnseen;
                if (simplifier.TriangleCount * 3 >= (forms[^1] - forms[^2]) * MostLeft && !isFirstWithoutFine)
                    continue;
                errors.Add(error / radius);
                ends.Add(Append(simplifier, starts, all, forms[^1], error >= FineUnseen ? isFine : null));
                forms.Add(ends[^1][^1]);
            }

            Indices = all[..forms[^1]];
        }

        Errors = [.. errors];
        Parts = [.. parts.Select((part, i) => part with { Forms = [.. ends.Select(ends => new IndexRange(ends[i], ends[i + 1] - ends[i]))] })];
    }

    /// <summary>As <see cref="KeptForms"/> has them.</summary>
    public MeshForms(int[] indices, float[] errors, MeshPart[] parts) => (Indices, Errors, Parts) = (indices, errors, parts);

    /// <summary>Form after form, finest first.</summary>
    public int[] Indices { get; }

    /// <summary>For each form, how far its surface may be off, as a share of the model's radius.</summary>
    public float[] Errors { get; }

    /// <summary>Sorted by slot, then by cell.</summary>
    public MeshPart[] Parts { get; }

    /// <summary>Without those that are finer than this one, which then counts as the whole mesh.</summary>
    public MeshForms From(int finest)
    {
        var first = Parts.Min(part => part.Forms[finest].First);
        return new(
            Indices[first..],
            [0, .. Errors[(finest + 1)..]],
            [.. Parts.Select(part => part with { Forms = [.. part.Forms[finest..].Select(range => range with { First = range.First - first })] })]
        );
    }

    /// <summary>Sorts the triangles of each slot, and returns the cell of each.</summary>
    private static int[] SortByCell(PackedVertex[] vertices, int[] indices, float size)
    {
        var keys = new long[indices.Length / 3];
        var triangles = new (int, int, int)[keys.Length];
        for (var i = 0; i < keys.Length; i++)
        {
            triangles[i] = (indices[i * 3], indices[i * 3 + 1], indices[i * 3 + 2]);
            var middle =
                (vertices[indices[i * 3]].Position + vertices[indices[i * 3 + 1]].Position + vertices[indices[i * 3 + 2]].Position) / (3 * size);
            keys[i] = (long)vertices[indices[i * 3]].Slot << 32 | (uint)((int)MathF.Floor(middle.X) + 512 << 10 | (int)MathF.Floor(middle.Z) + 512);
        }
        Array.Sort(keys, triangles);
        for (var i = 0; i < keys.Length; i++)
            (indices[i * 3], indices[i * 3 + 1], indices[i * 3 + 2]) = triangles[i];
        return [.. keys.Select(key => (int)key)];
    }

    /// <returns>The parts, and where each begins; the last number is the end.</returns>
    private static (List<MeshPart> Parts, int[] Starts) Split(PackedVertex[] vertices, int[] indices, int[]? cells)
    {
        var (parts, starts) = (new List<MeshPart>(), new List<int>());
        for (var i = 0; i < indices.Length; i++)
        {
            var vertex = vertices[indices[i]];
            var cell = cells?[i / 3] ?? 0;
            if (parts.Count == 0 || parts[^1].Slot != vertex.Slot || parts[^1].Cell != cell)
            {
                parts.Add(new MeshPart(vertex.Slot, cell, vertex.Position, vertex.Position, []));
                starts.Add(i);
            }
            else if (Vector3.Clamp(vertex.Position, parts[^1].Low, parts[^1].High) != vertex.Position)
                parts[^1] = parts[^1] with { Low = Vector3.Min(parts[^1].Low, vertex.Position), High = Vector3.Max(parts[^1].High, vertex.Position) };
        }
        return (parts, [.. starts, indices.Length]);
    }

    /// <param name="leftOut">Vertices whose triangles aren't in this form.</param>
    /// <returns>Where each part of the form begins; the last number is the end.</returns>
    private static int[] Append(Simplifier simplifier, int[] starts, int[] all, int count, bool[]? leftOut)
    {
        var ends = new int[starts.Length];
        for (var part = 0; part < starts.Length - 1; part++)
        {
            ends[part] = count;
            for (var triangle = starts[part] / 3; triangle < starts[part + 1] / 3; triangle++)
                if (simplifier.TryGet(triangle, all.AsSpan(count)) && leftOut?[all[count]] != true)
                    count += 3;
        }
        ends[^1] = count;
        return ends;
    }
}
