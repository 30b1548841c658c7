namespace Movaria.Sound;

/// <summary>The one format everything inside the mixer uses: 32-bit float, stereo, 48 kHz.</summary>
public static class AudioFormat
{
    public const int SampleRate = 48000;

    /// <summary>Parameters change once per block (5.3 ms) and are ramped inside it.</summary>
    public const int BlockFrames = 256;

    public static long Frames(double seconds) => (long)Math.Round(seconds * SampleRate);
}
