/*
 * Gives WAV and Ogg files one pull-style interface, with the decoder chosen by file extension in
 * any case. LoadClip drains such a decoder into a single array and disposes it, even when reading
 * fails.
 */
namespace Movaria.Sound.Sources;

public interface IAudioDecoder : IDisposable
{
    int Channels { get; }
    int SampleRate { get; }

    /// <summary>Returns the number of floats written; 0 at the end.</summary>
    int Read(float[] buffer, int offset, int count);

    void Rewind();
}

public static class AudioDecoder
{
    public static IAudioDecoder Open(string path) =>
        Path.GetExtension(path).ToLowerInvariant() switch
        {
            ".ogg" => new OggDecoder(path),
            ".wav" => new WavDecoder(path),
            var other => throw new NotSupportedException($"No decoder for '{other}' files."),
        };

    /// <summary>Reads a short file whole. Long ones belong in a <see cref="StreamedSound"/>.</summary>
    public static SoundClip LoadClip(string path)
    {
        using var decoder = Open(path);
        var samples = new List<float>();
        // Rounded down to a multiple of the channel count, so that a full buffer ends on a whole
        // frame: three channels would give 16383 floats.
        var buffer = new float[16384 / decoder.Channels * decoder.Channels];
        for (int read; (read = decoder.Read(buffer, 0, buffer.Length)) > 0; )
            samples.AddRange(buffer.AsSpan(0, read));
        return new SoundClip(samples.ToArray(), decoder.Channels, decoder.SampleRate);
    }
}
