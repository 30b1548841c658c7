using System.Runtime.InteropServices;
using System.Security.Cryptography;
using System.Text;

namespace Movaria.Engine.Files;

/// <summary>
/// Keeps on disk what takes long to make. Any thread may ask. A disk that fails or a damaged file only costs the
/// time: each file begins with the length and the checksum of its content, and is made again if they don't fit.
/// When there is too much, what has been unused for longest goes.
/// </summary>
public sealed class Cache(GameOptions options) : IDisposable
{
    private const int HeaderLength = sizeof(int) + sizeof(uint);

    private static readonly TimeSpan LongestWrite = TimeSpan.FromSeconds(10);

    // One more than the files that are being written, until the game ends.
    private readonly CountdownEvent _writes = new(1);

    /// <summary>Bytes; all maps, cars and people take half of it.</summary>
    public long Limit { get; init; } = 600 << 20;

    /// <summary>Whether anything outlasts this run.</summary>
    public bool IsKept => options.CacheFolder is not null;

    /// <param name="name">Begins the file's name.</param>
    /// <param name="inputs">All that the bytes depend on, with a version number of the code that makes them.</param>
    public byte[] Get(string name, string inputs, Func<byte[]> make)
    {
        using var stream = Open(name, inputs, () => new MemoryStream(make()));
        return ReadRest(stream);
    }

    /// <summary>For what can't be made in one go: its maker looks here first, and hands it to <see cref="Put"/> when it is done.</summary>
    public byte[]? Find(string name, string inputs)
    {
        using var kept = PathOf(name, inputs) is { } path ? OpenIfWhole(path) : null;
        return kept is null ? null : ReadRest(kept);
    }

    /// <inheritdoc cref="Find"/>
    public void Put(string name, string inputs, byte[] bytes)
    {
        if (PathOf(name, inputs) is { } path)
            Write(path, new MemoryStream(bytes));
    }

    /// <summary>The same for what is too large to be held whole.</summary>
    public Stream Open(string name, string inputs, Func<Stream> make)
    {
        if (PathOf(name, inputs) is not { } path)
            return make();

        if (OpenIfWhole(path) is { } kept)
            return kept;

        var made = make();
        Write(path, made);
        if (OpenIfWhole(path) is not { } written)
        {
            made.Position = 0;
            return made;
        }

        // From the disk, so that a slow reader holds no memory.
        made.Dispose();
        return written;
    }

    public bool Has(string name, string inputs) => File.Exists(PathOf(name, inputs));

    private string? PathOf(string name, string inputs) =>
        options.CacheFolder is { } folder
            ? Path.Combine(folder, $"{name}-{Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(inputs)), 0, 8)}.bin")
            : null;

    private static byte[] ReadRest(Stream stream)
    {
        var bytes = new byte[stream.Length - stream.Position];
        stream.ReadExactly(bytes);
        return bytes;
    }

    private static FileStream? OpenIfWhole(string path)
    {
        FileStream? file = null;
        try
        {
            file = File.Exists(path) ? File.OpenRead(path) : null;
            if (file?.Length >= HeaderLength && IsWhole(file))
            {
                NoteUse(path);
                return file;
            }
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // It counts as missing.
        }

        file?.Dispose();
        return null;
    }

    /// <summary>Leaves the file at the start of its content.</summary>
    private static bool IsWhole(FileStream file)
    {
        var header = new BinaryReader(file);
        if (header.ReadInt32() != file.Length - HeaderLength)
            return false;

        uint expected = header.ReadUInt32(),
            found = ChecksumOfRest(file);
        file.Position = HeaderLength;
        return found == expected;
    }

    private static uint ChecksumOfRest(Stream stream)
    {
        uint checksum = 0;
        // A multiple of 8, so that the parts give the same checksum as the whole.
        byte[] buffer = new byte[1 << 16];
        for (int read; (read = stream.ReadAtLeast(buffer, buffer.Length, throwOnEndOfStream: false)) > 0; )
            checksum = Checksum(buffer.AsSpan(0, read), checksum);
        return checksum;
    }

    private static uint Checksum(ReadOnlySpan<byte> bytes, uint checksum)
    {
        var words = MemoryMarshal.Cast<byte, ulong>(bytes);
        foreach (ulong word in words)
            checksum = BitOperations.Crc32C(checksum, word);
        foreach (byte rest in bytes[(words.Length * sizeof(ulong))..])
            checksum = BitOperations.Crc32C(checksum, rest);
        return checksum;
    }

    /// <summary>Waits for the files that are being written, since nobody would remove an unfinished one. Later ones aren't kept.</summary>
    void IDisposable.Dispose()
    {
        _writes.Signal();
        _writes.Wait(LongestWrite);
    }

    private void Write(string path, Stream content)
    {
        // Threads in the background don't end with the game.
        if (!_writes.TryAddCount())
            return;

        // Another game may be writing the same entry right now.
        string unfinished = $"{path}.{Guid.NewGuid():N}";
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            try
            {
                using (var file = new BinaryWriter(File.Create(unfinished)))
                {
                    file.Write((int)content.Length);
                    file.Write(ChecksumOfRest(content));
                    content.Position = 0;
                    content.CopyTo(file.BaseStream);
                }

                File.Move(unfinished, path, overwrite: true);
                MakeRoom(Path.GetDirectoryName(path)!);
            }
            finally
            {
                File.Delete(unfinished); // On a full disk, the saves need its room.
            }
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // It is made again the next time.
        }
        finally
        {
            _writes.Signal();
        }
    }

    /// <summary>Many disks don't note by themselves when a file was read.</summary>
    private static void NoteUse(string path)
    {
        try
        {
            File.SetLastWriteTimeUtc(path, DateTime.UtcNow);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // Then it goes a little earlier.
        }
    }

    private void MakeRoom(string folder)
    {
        long size = 0;
        foreach (var file in new DirectoryInfo(folder).GetFiles("*.bin").OrderByDescending(file => file.LastWriteTimeUtc))
        {
            size += file.Length;
            if (size > Limit)
                file.Delete();
        }
    }
}
