/*
 * Turns a packed model into bytes and back, so that neither its geometry nor its coarser forms
 * need making again. Nothing in the stream names a field: Read must take each value in the order
 * in which Write put it, and the two can only change together. Arrays pass through WriteAll and
 * ReadAll as a count followed by their raw memory, which makes the memory layout of structs such
 * as PackedVertex and IndexRange part of the format.
 */
using System.Runtime.InteropServices;

namespace Movaria.Rendering.Meshes;

/// <summary>
/// Whole models as bytes, for those that take long to make. Where making is quick, <see cref="KeptForms"/> needs far less
/// room on the disk.
/// </summary>
public static class ModelFile
{
    /// <summary>Raise it when the layout changes.</summary>
    public const int Version = 1;

    /// <summary>With the coarser forms, which are made now if they aren't there.</summary>
    public static void Write(BinaryWriter file, PackedModel model)
    {
        file.Write(model.Slots.Count);
        foreach (var slot in model.Slots)
            file.Write(slot);
        WriteAll(file, [model.Centre, model.Half]);
        file.Write(model.Radius);
        file.Write(model.GroundShade is not null);
        if (model.GroundShade is { } shade)
            WriteAll(file, [shade.HalfTrack, shade.Front, shade.Rear]);
        file.Write(model.Levels.Length);
        foreach (var mesh in model.Levels)
        {
            WriteAll(file, mesh.Vertices);
            WriteAll(file, mesh.Joints);
            WriteAll(file, mesh.Indices);
            Write(file, mesh.Forms);
        }
    }

    public static PackedModel Read(BinaryReader file)
    {
        var slots = new string[file.ReadInt32()];
        for (var i = 0; i < slots.Length; i++)
            slots[i] = file.ReadString();
        var box = ReadAll<Vector3>(file);
        var radius = file.ReadSingle();
        var shade = file.ReadBoolean() ? ReadAll<float>(file) : null;
        var levels = new PackedMesh[file.ReadInt32()];
        // Arguments are evaluated from left to right and the initializer after them, which matches
        // the order in Write. The kept and fine vertices aren't stored; as Forms is set here, its
        // getter has nothing to make.
        for (var i = 0; i < levels.Length; i++)
            levels[i] = new PackedMesh(radius, ReadAll<PackedVertex>(file), ReadAll<(uint, uint)>(file), ReadAll<int>(file))
            {
                Forms = ReadForms(file),
            };
        return new PackedModel(slots, box[0], box[1], radius, levels)
        {
            GroundShade = shade is [var track, var front, var rear] ? new(track, front, rear) : null,
        };
    }

    private static void Write(BinaryWriter file, MeshForms forms)
    {
        WriteAll(file, forms.Errors);
        file.Write(forms.Parts.Length);
        foreach (var part in forms.Parts)
        {
            WriteAll(file, [part.Slot, part.Cell]);
            WriteAll(file, [part.Low, part.High]);
            WriteAll(file, part.Forms);
        }
        WriteAll(file, forms.Indices);
    }

    private static MeshForms ReadForms(BinaryReader file)
    {
        var errors = ReadAll<float>(file);
        var parts = new MeshPart[file.ReadInt32()];
        for (var i = 0; i < parts.Length; i++)
        {
            var (place, box) = (ReadAll<int>(file), ReadAll<Vector3>(file));
            parts[i] = new MeshPart(place[0], place[1], box[0], box[1], ReadAll<IndexRange>(file));
        }
        // The indices come last in the stream but first in the constructor, so errors and parts
        // had to be read into locals before.
        return new MeshForms(ReadAll<int>(file), errors, parts);
    }

    private static void WriteAll<T>(BinaryWriter file, T[] values)
        where T : unmanaged
    {
        // Counts elements, not bytes: three floats become 4 bytes of count and 12 of data.
        file.Write(values.Length);
        file.Write(MemoryMarshal.AsBytes(values.AsSpan()));
    }

    private static T[] ReadAll<T>(BinaryReader file)
        where T : unmanaged
    {
        var values = new T[file.ReadInt32()];
        // Throws if the stream ends early, rather than leave the rest of the array zero.
        file.BaseStream.ReadExactly(MemoryMarshal.AsBytes(values.AsSpan()));
        return values;
    }
}
