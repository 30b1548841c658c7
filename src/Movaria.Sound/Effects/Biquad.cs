/*
 * Filters one channel with a second-order recursion whose coefficients come from a frequency and a
 * width. The factories return a filter with empty memory, while the setters replace only the
 * coefficients, so a running filter can be retuned between samples and keeps its state. Each
 * channel needs its own instance, fed in order, and because this is a mutable struct, a copy runs
 * on separately with its own memory.
 */
namespace Movaria.Sound.Effects;

/// <summary>Second-order filter for one channel (transposed direct form II).</summary>
public struct Biquad
{
    /// <summary>
    /// Already divided by a0. In a default struct they are all zero, so it puts out silence, not
    /// the input.
    /// </summary>
    private float _b0,
        _b1,
        _b2,
        _a1,
        _a2;
    private float _z1,
        _z2;

    public static Biquad LowPass(float hertz, float q = 0.7071f)
    {
        var filter = default(Biquad);
        filter.SetLowPass(hertz, q);
        return filter;
    }

    public static Biquad HighPass(float hertz, float q = 0.7071f)
    {
        var filter = default(Biquad);
        filter.SetHighPass(hertz, q);
        return filter;
    }

    public static Biquad BandPass(float hertz, float q)
    {
        var filter = default(Biquad);
        filter.SetBandPass(hertz, q);
        return filter;
    }

    public static Biquad Peak(float hertz, float q, float decibels)
    {
        var filter = default(Biquad);
        filter.SetPeak(hertz, q, decibels);
        return filter;
    }

    public static Biquad HighShelf(float hertz, float decibels)
    {
        var filter = default(Biquad);
        var (cos, alpha) = Angle(hertz, 0.7071f);
        // Dividing by 40 makes this the square root of the shelf's gain: at 12 dB it is about 2,
        // and the top of the band comes out at its square, about 4, while the gain at 0 Hz stays
        // 1.
        float a = MathF.Pow(10f, decibels / 40f),
            root = 2f * MathF.Sqrt(a) * alpha;
        filter.Set(
            a * (a + 1 + (a - 1) * cos + root),
            -2 * a * (a - 1 + (a + 1) * cos),
            a * (a + 1 + (a - 1) * cos - root),
            a + 1 - (a - 1) * cos + root,
            2 * (a - 1 - (a + 1) * cos),
            a + 1 - (a - 1) * cos - root
        );
        return filter;
    }

    public static Biquad LowShelf(float hertz, float decibels)
    {
        var filter = default(Biquad);
        var (cos, alpha) = Angle(hertz, 0.7071f);
        float a = MathF.Pow(10f, decibels / 40f),
            root = 2f * MathF.Sqrt(a) * alpha;
        filter.Set(
            a * (a + 1 - (a - 1) * cos + root),
            2 * a * (a - 1 - (a + 1) * cos),
            a * (a + 1 - (a - 1) * cos - root),
            a + 1 + (a - 1) * cos + root,
            -2 * (a - 1 + (a + 1) * cos),
            a + 1 + (a - 1) * cos - root
        );
        return filter;
    }

    public void SetLowPass(float hertz, float q = 0.7071f)
    {
        var (cos, alpha) = Angle(hertz, q);
        Set((1 - cos) / 2, 1 - cos, (1 - cos) / 2, 1 + alpha, -2 * cos, 1 - alpha);
    }

    public void SetHighPass(float hertz, float q = 0.7071f)
    {
        var (cos, alpha) = Angle(hertz, q);
        Set((1 + cos) / 2, -(1 + cos), (1 + cos) / 2, 1 + alpha, -2 * cos, 1 - alpha);
    }

    /// <summary>The peak is at 0 dB whatever the width.</summary>
    public void SetBandPass(float hertz, float q)
    {
        var (cos, alpha) = Angle(hertz, q);
        Set(alpha, 0, -alpha, 1 + alpha, -2 * cos, 1 - alpha);
    }

    public void SetPeak(float hertz, float q, float decibels)
    {
        var (cos, alpha) = Angle(hertz, q);
        float a = MathF.Pow(10f, decibels / 40f);
        // At the centre the gain is a / (1 / a), the square of a: 6 dB gives 1.41 and so 2. At 0
        // dB both halves are equal and the signal passes unchanged.
        Set(1 + alpha * a, -2 * cos, 1 - alpha * a, 1 + alpha / a, -2 * cos, 1 - alpha / a);
    }

    public float Process(float x)
    {
        float y = _b0 * x + _z1;
        // Needs the old _z2, so it must run before the next line overwrites it.
        _z1 = _b1 * x - _a1 * y + _z2;
        _z2 = _b2 * x - _a2 * y;
        return y;
    }

    private static (float Cos, float Alpha) Angle(float hertz, float q)
    {
        // The clamp keeps the angle between 0 and pi, where the sine is positive: 30000 Hz becomes
        // 21600. The width is a divisor below and must be above zero.
        float w = MathF.Tau * Math.Clamp(hertz, 5f, AudioFormat.SampleRate * 0.45f) / AudioFormat.SampleRate;
        return (MathF.Cos(w), MathF.Sin(w) / (2f * q));
    }

    private void Set(float b0, float b1, float b2, float a0, float a1, float a2) =>
        (_b0, _b1, _b2, _a1, _a2) = (b0 / a0, b1 / a0, b2 / a0, a1 / a0, a2 / a0);
}
