/*
 * Turns a finished person into bytes and back. Write and Read go through the same fields in the
 * same order, with nothing in the stream to mark them, so a change to one needs the same change in
 * the other and a new Version. Lists are a count followed by their raw memory. Version itself is
 * not among the bytes, and the dyes come from the caller of Read.
 */
using System.Runtime.InteropServices;
using Movaria.People.Animation.Rig;
using Movaria.People.Meshes;
using Movaria.People.Outfit;

namespace Movaria.People;

/// <summary>
/// A finished person as bytes for the cache: making one takes a second, reading one milliseconds. Without colours, which
/// cost nothing to choose again.
/// </summary>
public static class CharacterFile
{
    /// <summary>Raise it when people are modelled or written in another way.</summary>
    public const int Version = 27;

    public static byte[] Write(CharacterModel person)
    {
        using var bytes = new MemoryStream();
        using var file = new BinaryWriter(bytes);
        // Modelling positions are enough: the Skeleton constructor works out offsets, turns and
        // parents again, with its defaults for a person.
        Write(file, [.. person.Skeleton.Modelling]);
        file.Write(person.Size);
        Write(file, person.Fabrics);
        file.Write(person.Levels.Count);
        foreach (var level in person.Levels)
        {
            Write(file, level.Mesh.Positions);
            Write(file, level.Mesh.Normals);
            Write(file, level.Mesh.Colors);
            Write(file, level.Mesh.Uvs);
            Write(file, level.Grips);
            file.Write(level.Mesh.SubMeshes.Count);
            foreach (var part in level.Mesh.SubMeshes)
            {
                file.Write(part.Material);
                Write(file, part.Indices);
            }
        }
        // BinaryWriter holds nothing back of its own, so the stream is complete before the writer
        // is disposed.
        return bytes.ToArray();
    }

    public static CharacterModel Read(byte[] bytes, IReadOnlyDictionary<string, Dye> dyes)
    {
        using var file = new BinaryReader(new MemoryStream(bytes));
        var skeleton = new Skeleton(ReadAll<Vector3>(file));
        var size = file.ReadSingle();
        var fabrics = ReadTable<Fabric>(file);
        var levels = new SkinnedMesh[file.ReadInt32()];
        // By reference, so that the new mesh lands in the array, whose places are still null.
        foreach (ref var level in levels.AsSpan())
        {
            level = new SkinnedMesh();
            level.Mesh.Positions.AddRange(ReadAll<Vector3>(file));
            level.Mesh.Normals.AddRange(ReadAll<Vector3>(file));
            level.Mesh.Colors.AddRange(ReadAll<Vector4>(file));
            level.Mesh.Uvs.AddRange(ReadAll<Vector2>(file));
            level.Grips.AddRange(ReadAll<Grip>(file));
            // The name is read before the indices because C# evaluates the call from left to
            // right, which matches Write.
            for (var parts = file.ReadInt32(); parts > 0; parts--)
                level.Mesh.Part(file.ReadString()).Indices.AddRange(ReadAll<int>(file));
        }
        return new CharacterModel(skeleton, levels, dyes, size) { Fabrics = fabrics };
    }

    /// <summary>
    /// Copies the elements as they lie in memory: three Vector3 take 4 + 36 bytes. Reordering the
    /// fields of a T therefore changes the format too.
    /// </summary>
    private static void Write<T>(BinaryWriter file, List<T> values)
        where T : unmanaged
    {
        file.Write(values.Count);
        file.Write(MemoryMarshal.AsBytes(CollectionsMarshal.AsSpan(values)));
    }

    /// <summary>
    /// Values go first, with the only count, then the keys; this relies on Keys and Values running
    /// in the same order.
    /// </summary>
    private static void Write<T>(BinaryWriter file, IReadOnlyDictionary<string, T> table)
        where T : unmanaged
    {
        Write(file, table.Values.ToList());
        foreach (var key in table.Keys)
            file.Write(key);
    }

    /// <summary>
    /// Bytes that end too early throw instead of leaving a half-filled array.
    /// </summary>
    private static T[] ReadAll<T>(BinaryReader file)
        where T : unmanaged
    {
        var values = new T[file.ReadInt32()];
        file.ReadExactly(MemoryMarshal.AsBytes(values.AsSpan()));
        return values;
    }

    /// <summary>
    /// ToDictionary asks for one key per value, in order, and each request reads the next string.
    /// </summary>
    private static Dictionary<string, T> ReadTable<T>(BinaryReader file)
        where T : unmanaged => ReadAll<T>(file).ToDictionary(_ => file.ReadString());
}
