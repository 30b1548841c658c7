namespace Movaria.Sound.Output;

/// <summary>How loud a stretch of sound is, in dB below full scale.</summary>
public sealed class LevelMeter
{
    private double _energy;
    private long _samples;
    private float _peak;

    /// <summary>The average level.</summary>
    public float Loudness => Decibels.FromGain((float)Math.Sqrt(_energy / Math.Max(1, _samples)));

    /// <summary>Not a number if any sample was none.</summary>
    public float Peak => Decibels.FromGain(_peak);

    public bool IsSilent => Peak < -60;

    public void Add(ReadOnlySpan<float> samples)
    {
        foreach (float sample in samples)
        {
            _energy += sample * sample;
            _peak = MathF.Max(_peak, MathF.Abs(sample));
        }

        _samples += samples.Length;
    }

    public override string ToString() => $"{Loudness:0.0} dB, peak {Peak:0.0} dB";
}
