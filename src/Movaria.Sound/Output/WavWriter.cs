/*
 * Streams float samples to disk as 16-bit stereo PCM. The data size is known only at the end, so
 * the constructor writes a header for zero bytes to hold the place, and Dispose goes back and
 * overwrites it with the real size.
 */
namespace Movaria.Sound.Output;

/// <summary>Writes the mix to a WAV file of 16 bits, as it comes.</summary>
public sealed class WavWriter : IDisposable
{
    private const short Channels = 2,
        FrameBytes = Channels * sizeof(short);
    private const int HeaderBytes = 44;

    private readonly BinaryWriter _file;

    public WavWriter(string path)
    {
        // GetFullPath gives even a bare file name a directory to create.
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        _file = new BinaryWriter(File.Create(path));
        WriteHeader(0);
    }

    public void Write(ReadOnlySpan<float> stereo)
    {
        // Clamping comes before the cast, which could not hold louder samples: 1.5 is stored as
        // 32767.
        foreach (float sample in stereo)
            _file.Write((short)MathF.Round(Math.Clamp(sample, -1, 1) * short.MaxValue));
    }

    public void Dispose()
    {
        int bytes = (int)_file.BaseStream.Length - HeaderBytes;
        _file.Seek(0, SeekOrigin.Begin);
        WriteHeader(bytes);
        _file.Dispose();
    }

    private void WriteHeader(int dataBytes)
    {
        const int formatBytes = 16;
        const short wholeNumbers = 1,
            bits = 16;
        _file.Write("RIFF"u8);
        // RIFF counts what follows its first 8 bytes: 36 plus the data.
        _file.Write(HeaderBytes - 8 + dataBytes);
        _file.Write("WAVEfmt "u8);
        _file.Write(formatBytes);
        _file.Write(wholeNumbers);
        _file.Write(Channels);
        _file.Write(AudioFormat.SampleRate);
        _file.Write(AudioFormat.SampleRate * FrameBytes);
        _file.Write(FrameBytes);
        _file.Write(bits);
        _file.Write("data"u8);
        _file.Write(dataBytes);
    }
}
