using System.Buffers.Binary;
using NVorbis;

namespace Movaria.Sound.Sources;

/// <summary>Ends exactly where the file says; the library alone may run on to the end of its last block.</summary>
internal sealed class OggDecoder(string path) : IDisposable
{
    /// <summary>All our files are stereo, at the mixer's rate.</summary>
    public const int Channels = 2;

    private readonly VorbisReader _reader = new(path);

    /// <summary>In frames.</summary>
    public long Position { get; private set; }

    /// <summary>Whether an error comes from a missing or damaged file.</summary>
    public static bool IsFileError(Exception error) =>
        error is IOException or InvalidDataException or ArgumentException or InvalidOperationException or UnauthorizedAccessException;

    /// <summary>The length of a file without decoding any of it: the header of its last page tells.</summary>
    public static long FramesIn(string path)
    {
        const int positionInPage = 6;
        using var file = File.OpenRead(path);
        Span<byte> tail = stackalloc byte[(int)Math.Min(file.Length, 16 * 1024)];
        file.Seek(-tail.Length, SeekOrigin.End);
        file.ReadExactly(tail);
        int page = tail.LastIndexOf("OggS\0"u8);
        return page < 0 ? throw new InvalidDataException("not an Ogg file") : BinaryPrimitives.ReadInt64LittleEndian(tail[(page + positionInPage)..]);
    }

    /// <summary>Reads a short file whole. Long ones belong in a <see cref="StreamedSound"/>.</summary>
    public static SoundClip LoadClip(string path)
    {
        using var decoder = new OggDecoder(path);
        var samples = new List<short>((int)decoder._reader.TotalSamples * Channels);
        var buffer = new float[16384];
        for (int read; (read = decoder.Read(buffer)) > 0; )
            foreach (float sample in buffer.AsSpan(0, read))
                samples.Add((short)(Math.Clamp(sample, -1, 1) * short.MaxValue));
        return new SoundClip([.. samples], Channels);
    }

    /// <summary>Returns the number of floats written; 0 at the end.</summary>
    public int Read(float[] buffer) => Read(buffer, end: _reader.TotalSamples);

    /// <summary>
    /// The library finds only the start reliably, and only after it has read something: from some other places it reads on forever.
    /// So everything up to there is decoded, which takes some milliseconds for each ten seconds of sound.
    /// </summary>
    public void GoTo(long position)
    {
        if (Position > 0)
            _reader.SeekTo(0);
        Position = 0;
        float[] skipped = position == 0 ? [] : new float[2048 * Channels];
        while (Read(skipped, end: position) > 0) { }
    }

    public void Dispose() => _reader.Dispose();

    private int Read(float[] buffer, long end)
    {
        int wanted = (int)Math.Min(buffer.Length, (end - Position) * Channels);
        if (wanted <= 0)
            return 0;
        int read = _reader.ReadSamples(buffer, 0, wanted);
        Position += read / Channels;
        return read;
    }
}
