using System.Globalization;

namespace Movaria.Rendering.Meshes;

/// <summary>
/// Making the coarser forms of a mesh takes longer than making the mesh, and the same mesh always gets the same ones. So
/// they are kept for later runs, those of each group of models in one file.
/// </summary>
public static class KeptForms
{
    /// <summary>Raise it when <see cref="MeshForms"/> or the layout of the file changes.</summary>
    private const int Version = 7;

    /// <summary>Gives these models their forms, on several cores. Any thread may call it.</summary>
    /// <param name="fetch">Finds the bytes that are kept under a key, or has them made and keeps them.</param>
    public static void Complete(IEnumerable<PackedModel> models, Func<string, Func<byte[]>, byte[]> fetch)
    {
        PackedMesh[] meshes = [.. models.SelectMany(model => model.Levels)];
        var prints = new ulong[meshes.Length];
        Parallel.For(0, meshes.Length, i => prints[i] = meshes[i].Fingerprint());
        var isMade = false;
        var file = fetch(string.Create(CultureInfo.InvariantCulture, $"{Version}:{string.Join(',', prints)}"), Make);
        if (!isMade)
            Read(file, meshes);

        byte[] Make()
        {
            isMade = true;
            var pieces = new byte[meshes.Length][];
            Parallel.For(0, meshes.Length, i => pieces[i] = Write(meshes[i].Forms));
            return [.. pieces.SelectMany(piece => BitConverter.GetBytes(piece.Length).Concat(piece))];
        }
    }

    private static void Read(byte[] file, PackedMesh[] meshes)
    {
        var starts = new int[meshes.Length];
        for (int i = 0, at = 0; i < meshes.Length; i++)
        {
            starts[i] = at + sizeof(int);
            at = starts[i] + BitConverter.ToInt32(file, at);
        }
        Parallel.For(0, meshes.Length, i => meshes[i].Forms = Read(file, starts[i]));
    }

    private static byte[] Write(MeshForms forms)
    {
        using var bytes = new MemoryStream();
        using var file = new BinaryWriter(bytes);
        file.Write(forms.Errors.Length);
        foreach (var error in forms.Errors)
            file.Write(error);
        file.Write(forms.Parts.Length);
        foreach (var part in forms.Parts)
        {
            file.Write(part.Slot);
            file.Write(part.Cell);
            Write(part.Low);
            Write(part.High);
            foreach (var range in part.Forms)
            {
                file.Write(range.First);
                file.Write(range.Count);
            }
        }
        file.Write(forms.Indices.Length);
        // Most lie near the one before: they fit into a byte or two.
        var before = 0;
        foreach (var index in forms.Indices)
        {
            var step = index - before;
            file.Write7BitEncodedInt(step << 1 ^ step >> 31);
            before = index;
        }
        return bytes.ToArray();

        void Write(Vector3 point)
        {
            file.Write(point.X);
            file.Write(point.Y);
            file.Write(point.Z);
        }
    }

    private static MeshForms Read(byte[] bytes, int start)
    {
        using var file = new BinaryReader(new MemoryStream(bytes) { Position = start });
        var errors = new float[file.ReadInt32()];
        for (var i = 0; i < errors.Length; i++)
            errors[i] = file.ReadSingle();
        var parts = new MeshPart[file.ReadInt32()];
        for (var i = 0; i < parts.Length; i++)
        {
            parts[i] = new MeshPart(file.ReadInt32(), file.ReadInt32(), ReadPoint(), ReadPoint(), new IndexRange[errors.Length]);
            for (var form = 0; form < errors.Length; form++)
                parts[i].Forms[form] = new IndexRange(file.ReadInt32(), file.ReadInt32());
        }
        var indices = new int[file.ReadInt32()];
        ReadSteps(bytes.AsSpan((int)file.BaseStream.Position), indices);
        return new MeshForms(indices, errors, parts);

        Vector3 ReadPoint() => new(file.ReadSingle(), file.ReadSingle(), file.ReadSingle());
    }

    private static void ReadSteps(ReadOnlySpan<byte> bytes, int[] indices)
    {
        var (at, index) = (0, 0);
        for (var i = 0; i < indices.Length; i++)
        {
            var step = 0u;
            var shift = 0;
            byte next;
            do
            {
                next = bytes[at++];
                step |= (uint)(next & 127) << shift;
                shift += 7;
            } while (next > 127);
            index += (int)(step >> 1) ^ -(int)(step & 1);
            indices[i] = index;
        }
    }
}
