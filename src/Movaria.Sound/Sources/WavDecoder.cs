/*
 * Walks the chunks of a RIFF file until it reaches the sample data, picking up the format on the
 * way. Reading then converts from there to floats on demand. The file's own position is the only
 * playback state, so Read continues where the last call stopped and Rewind just moves it back.
 */
using System.Buffers.Binary;
using System.Runtime.InteropServices;

namespace Movaria.Sound.Sources;

/// <summary>Reads 16-bit and float WAV files.</summary>
internal sealed class WavDecoder : IAudioDecoder
{
    private readonly FileStream _file;
    private readonly long _dataStart;
    private readonly long _dataEnd;
    private readonly bool _float;
    private byte[] _bytes = [];

    public WavDecoder(string path)
    {
        _file = File.OpenRead(path);
        // If the constructor throws, the caller has no object to dispose, so the file must be
        // closed here.
        try
        {
            Span<byte> header = stackalloc byte[12];
            _file.ReadExactly(header);
            if (!header[..4].SequenceEqual("RIFF"u8) || !header[8..].SequenceEqual("WAVE"u8))
                throw new InvalidDataException($"{path} is not a WAV file.");

            Span<byte> chunk = stackalloc byte[8];
            Span<byte> format = stackalloc byte[16];
            while (true)
            {
                _file.ReadExactly(chunk);
                long size = BinaryPrimitives.ReadUInt32LittleEndian(chunk[4..]);
                // Chunks are padded to an even length: one of 5 bytes takes up 6.
                long next = _file.Position + size + (size & 1);
                if (chunk[..4].SequenceEqual("fmt "u8))
                {
                    _file.ReadExactly(format);
                    Channels = BinaryPrimitives.ReadInt16LittleEndian(format[2..]);
                    SampleRate = BinaryPrimitives.ReadInt32LittleEndian(format[4..]);
                    int bits = BinaryPrimitives.ReadInt16LittleEndian(format[14..]);
                    _float = bits == 32;
                    if (bits is not (16 or 32) || Channels is not (1 or 2))
                        throw new InvalidDataException($"{path}: only 16-bit and float files with one or two channels are read.");
                }
                else if (chunk[..4].SequenceEqual("data"u8))
                {
                    // Still zero until a format chunk has been read.
                    if (Channels == 0)
                        throw new InvalidDataException($"{path}: the data come before the format.");
                    _dataStart = _file.Position;
                    // The header may promise more than the file holds, so the shorter of the two
                    // counts.
                    _dataEnd = Math.Min(_file.Length, _dataStart + size);
                    return;
                }
                // Also skips whatever a longer format chunk holds after its first 16 bytes.
                // Without a data chunk, the next ReadExactly meets the end of the file and throws.
                _file.Position = next;
            }
        }
        catch
        {
            _file.Dispose();
            throw;
        }
    }

    public int Channels { get; }
    public int SampleRate { get; }

    public int Read(float[] buffer, int offset, int count)
    {
        int width = _float ? 4 : 2;
        // Bounded by the end of the data, so that chunks after it aren't played as sound. The
        // product is a long because count times width could overflow an int.
        int bytes = (int)Math.Min((long)count * width, _dataEnd - _file.Position);
        if (bytes <= 0)
            return 0;
        if (_bytes.Length < bytes)
            _bytes = new byte[bytes];
        // A plain Read may return less before the end; this one comes up short only there.
        bytes = _file.ReadAtLeast(_bytes.AsSpan(0, bytes), bytes, throwOnEndOfStream: false);

        // Drops a sample cut off by the end: 7 bytes of 16-bit sound give 3.
        int read = bytes / width;
        if (_float)
            MemoryMarshal.Cast<byte, float>(_bytes.AsSpan(0, read * 4)).CopyTo(buffer.AsSpan(offset));
        else
        {
            var shorts = MemoryMarshal.Cast<byte, short>(_bytes.AsSpan(0, read * 2));
            // Maps -32768 to exactly -1, and 32767 to just under 1.
            for (int i = 0; i < read; i++)
                buffer[offset + i] = shorts[i] / 32768f;
        }
        return read;
    }

    public void Rewind() => _file.Position = _dataStart;

    public void Dispose() => _file.Dispose();
}
