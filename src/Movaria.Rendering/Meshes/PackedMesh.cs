/*
 * Packs one level of a mesh into flat arrays of vertices, joints and indices, and holds the
 * coarser forms made from them. The constructor first has Renumber write the new indices, then
 * walks the same corners again and packs each vertex where its number first turns up. Forms are
 * made on first use or set from outside. Coarsen replaces the forms, indices, vertices and joints
 * together, since all of them share one numbering.
 */
using System.Buffers;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Movaria.Rendering.Meshes;

/// <summary>
/// A run of indices. With spans from this start to the end of the next, including any gap, so the
/// next must lie behind: (0, 6) with (6, 3) gives (0, 9).
/// </summary>
internal readonly record struct IndexRange(int First, int Count)
{
    /// <summary>
    /// The first index behind the run.
    /// </summary>
    public int End => First + Count;

    /// <summary>Together with those that follow.</summary>
    public IndexRange With(IndexRange next) => Count == 0 ? next : new(First, next.End - First);
}

/// <summary>
/// 32 bytes without gaps: 12 for the position, 8 for normal and slot, 8 for the Uv and 4 for the
/// colour. ModelFile stores these bytes as they are and Fingerprint mixes them, so a change here
/// changes both.
/// </summary>
[StructLayout(LayoutKind.Sequential, Pack = 1)]
internal struct PackedVertex
{
    public Vector3 Position;
    public short NormalX,
        NormalY,
        NormalZ,
        Slot;
    public Vector2 Uv;
    public uint Colour;

    public readonly Vector3 Normal => new Vector3(NormalX, NormalY, NormalZ) / short.MaxValue;
}

/// <summary>
/// One level of a <see cref="PackedModel"/>, with coarser forms of itself for the distance. Each vertex knows its
/// material's slot, so one that two materials share is doubled.
/// </summary>
internal sealed class PackedMesh
{
    /// <summary>
    /// Errors of forms are fractions of this; times the radius they are metres.
    /// </summary>
    private readonly float _radius;

    /// <summary>As <see cref="MeshData.Kept"/>.</summary>
    private readonly int[] _kept = [];

    /// <summary>As <see cref="MeshData.Fine"/>.</summary>
    private readonly int[] _fine = [];

    /// <param name="radius">Of the whole model.</param>
    public PackedMesh(MeshData data, string[] slots, float radius)
    {
        (_radius, Indices) = (radius, new int[data.SubMeshes.Sum(part => part.Indices.Count)]);
        // Renumber also fills Indices, which the loop below relies on.
        Vertices = new PackedVertex[Renumber(data, Indices)];
        Joints = data.Joints.Count > 0 ? new (uint, uint)[Vertices.Length] : [];
        var (kept, fine) = (new List<int>(data.Kept.Count), new List<int>(data.Fine.Count));
        int at = 0,
            packed = 0;
        foreach (var part in data.SubMeshes)
        {
            var slot = Array.IndexOf(slots, part.Material);
            foreach (var index in CollectionsMarshal.AsSpan(part.Indices))
            {
                // New numbers rise by one at each first use, so a smaller one is already packed.
                // With 0, 1, 2, 0, 2, 3 the second 0 and 2 are skipped, and 3 is packed when
                // packed is 3.
                if (Indices[at++] < packed)
                    continue;
                if (Joints.Length > 0)
                    Joints[packed] = (data.Joints[index], data.JointWeights[index]);
                // Looked up by the old index, so a vertex doubled for two materials is kept in
                // both copies.
                if (data.Kept.Contains(index))
                    kept.Add(packed);
                if (data.Fine.Contains(index))
                    fine.Add(packed);
                Vertices[packed] = Pack(data, index, slot);
                // Clears the highest byte of the colour, where Pack put W.
                if (data.OnTop.Contains(index))
                    Vertices[packed].Colour &= 0xFFFFFF;
                packed++;
            }
        }
        (_kept, _fine) = ([.. kept], [.. fine]);
    }

    /// <summary>As <see cref="ModelFile"/> has it.</summary>
    public PackedMesh(float radius, PackedVertex[] vertices, (uint, uint)[] joints, int[] indices) =>
        (_radius, Vertices, Joints, Indices) = (radius, vertices, joints, indices);

    public PackedVertex[] Vertices { get; private set; }

    /// <summary>Empty for meshes that do not bend.</summary>
    public (uint Joints, uint Weights)[] Joints { get; private set; }

    /// <summary>Of all its triangles, material after material.</summary>
    public int[] Indices { get; private set; }

    /// <summary>Made when somebody asks. That takes longer than all else about a mesh: see <see cref="KeptForms"/>.</summary>
    public MeshForms Forms
    {
        get => field ??= new MeshForms(Vertices, Indices, _radius, _kept, _fine);
        set;
    }

    /// <summary>Tells meshes apart that have other forms.</summary>
    public ulong Fingerprint() =>
        Mix(
            MemoryMarshal.AsBytes(_fine.AsSpan()),
            Mix(
                MemoryMarshal.AsBytes(_kept.AsSpan()),
                Mix(MemoryMarshal.AsBytes(Indices.AsSpan()), Mix(MemoryMarshal.AsBytes(Vertices.AsSpan()), BitConverter.SingleToUInt32Bits(_radius)))
            )
        );

    /// <summary>Makes them now, for what isn't worth a place there.</summary>
    public void MakeForms(ScratchPool pool) => Forms = new MeshForms(Vertices, Indices, _radius, _kept, _fine, pool: pool);

    /// <summary>Draws it whole at any distance.</summary>
    public void KeepWhole() => Forms = new MeshForms(Vertices, Indices, _radius, _kept, _fine, most: 1);

    /// <inheritdoc cref="PackedModel.Coarsen"/>
    public void Coarsen(float error)
    {
        // The coarsest form within the error. If Errors were 0, .01 and .05 and the radius 10, an
        // error of .2 would choose index 1, which is .1 metres off.
        var finest = Array.FindLastIndex(Forms.Errors, off => off * _radius <= error);
        // Form 0 would change nothing, and a form without triangles would leave the mesh empty.
        // The count is of indices, over all parts.
        if (finest == 0 || Forms.Parts.Sum(part => part.Forms[finest].Count) is not (> 0 and var count))
            return;

        Forms = Forms.From(finest);
        // Holds each new number plus one, so that 0 means not yet seen: indices 7, 9, 7 become 0,
        // 1, 0, and used holds 7, 9.
        var numbers = new int[Vertices.Length];
        List<int> used = [];
        foreach (ref var index in Forms.Indices.AsSpan())
        {
            if (numbers[index] == 0)
            {
                used.Add(index);
                numbers[index] = used.Count;
            }
            index = numbers[index] - 1;
        }
        // Takes the front of the forms' indices as the mesh's own, so From must put its finest
        // form first.
        Indices = Forms.Indices[..count];
        Vertices = [.. used.Select(index => Vertices[index])];
        if (Joints.Length > 0)
            Joints = [.. used.Select(index => Joints[index])];
    }

    private static ulong Mix(ReadOnlySpan<byte> bytes, ulong mixed)
    {
        // Takes eight bytes at a time, then what is left singly: 20 bytes are two words and four
        // bytes. The seed carries the result of the previous array, so their order counts.
        const ulong spread = 0x9E3779B97F4A7C15;
        var words = MemoryMarshal.Cast<byte, ulong>(bytes);
        foreach (var word in words)
            mixed = BitOperations.RotateLeft(mixed ^ word, 29) * spread;
        foreach (var rest in bytes[(words.Length * sizeof(ulong))..])
            mixed = BitOperations.RotateLeft(mixed ^ rest, 29) * spread;
        // Without the length, arrays of zeros would all give 0 from a seed of 0.
        return mixed ^ (ulong)bytes.Length;
    }

    /// <summary>Numbers the vertices in the order in which the parts first use them, and returns their count.</summary>
    private static int Renumber(MeshData data, int[] indices)
    {
        // A rented array may be longer than asked for and hold old values, so the part in use is
        // filled first.
        var numbers = ArrayPool<int>.Shared.Rent(data.Positions.Count);
        numbers.AsSpan(0, data.Positions.Count).Fill(-1);
        int at = 0,
            count = 0;
        foreach (var part in data.SubMeshes)
        {
            var firstOfPart = count;
            foreach (var index in CollectionsMarshal.AsSpan(part.Indices))
            {
                // True for a vertex not seen yet (-1) and for one that an earlier part numbered.
                // If the first part used 4 vertices, one numbered 2 there gets a new number here,
                // as a packed vertex holds only one slot.
                if (numbers[index] < firstOfPart)
                    numbers[index] = count++;
                indices[at++] = numbers[index];
            }
        }
        ArrayPool<int>.Shared.Return(numbers);
        return count;
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private static PackedVertex Pack(MeshData data, int i, int slot)
    {
        // Missing normals point up, missing colours are white and missing Uvs zero. Colours are
        // clamped so that each fits its byte; the casts cut off fractions, so .5 becomes 127.
        var normal = i < data.Normals.Count ? data.Normals[i] : Vector3.UnitY;
        var colour = i < data.Colors.Count ? Vector4.Clamp(data.Colors[i], Vector4.Zero, Vector4.One) * 255f : new Vector4(255f);
        return new PackedVertex
        {
            Position = data.Positions[i],
            NormalX = (short)(normal.X * 32767f),
            NormalY = (short)(normal.Y * 32767f),
            NormalZ = (short)(normal.Z * 32767f),
            Slot = (short)slot,
            Uv = i < data.Uvs.Count ? data.Uvs[i] : Vector2.Zero,
            Colour = (uint)colour.X | (uint)colour.Y << 8 | (uint)colour.Z << 16 | (uint)colour.W << 24,
        };
    }
}
