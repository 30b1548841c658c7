using Movaria.Sound.Effects;

namespace Movaria.SoundTool.Music;

/// <summary>
/// Share of each band in the power of a finished mix, in dB: below 60 Hz, to 250, to 1000, to 4000, to 10000, above.
/// Records of a style lie close together here, so a new song can be corrected towards them without ears.
/// </summary>
public sealed record Tonality(params float[] Shares)
{
    public static readonly Tonality Pop = new(-8f, -3.1f, -6.2f, -10f, -16.2f, -23f);
    public static readonly Tonality Electronic = new(-6.5f, -3.1f, -7f, -10.5f, -16.2f, -22f);
    public static readonly Tonality Rock = new(-12f, -4f, -4.8f, -8.2f, -14.5f, -23f);
    public static readonly Tonality Warm = new(-11f, -3.6f, -4.2f, -11f, -18f, -26f);

    /// <summary>For pieces without drums: there is nothing to lift up there but hiss.</summary>
    public static readonly Tonality Soft = new(-12f, -3.6f, -4f, -11f, -22f, -34f);

    private static readonly float[] Edges = [60f, 250f, 1000f, 4000f, 10000f];
    private static readonly float[] Centres = [45f, 125f, 500f, 2000f, 6300f, 11000f];

    /// <summary>Wide, gentle corrections only: two thirds of the way, never more than 7 dB.</summary>
    public void Correct(StereoBuffer mix)
    {
        for (int round = 0; round < 2; round++)
        {
            var shares = Measure(mix);
            for (int band = 0; band < Centres.Length; band++)
            {
                float lift = Math.Clamp((Shares[band] - shares[band]) * 0.65f, -3.5f, band < 4 ? 3f : 2f); // lifting highs lifts noise
                if (MathF.Abs(lift) < 0.3f)
                    continue;
                mix.Filter(
                    band == 0 ? Biquad.LowShelf(55f, lift)
                    : band == Centres.Length - 1 ? Biquad.HighShelf(Centres[band], lift)
                    : Biquad.Peak(Centres[band], 0.75f, lift)
                );
            }
        }
    }

    public static float[] Measure(StereoBuffer mix)
    {
        var power = new double[Edges.Length + 1];
        Parallel.For(0, power.Length, band =>
        {
            Biquad low = band == 0 ? Biquad.HighPass(20f) : Biquad.HighPass(Edges[band - 1]),
                high = band == Edges.Length ? Biquad.LowPass(19000f) : Biquad.LowPass(Edges[band]);
            Biquad low2 = low,
                high2 = high;
            double sum = 0;
            for (int i = 0; i < mix.Frames; i++)
            {
                float x = high2.Process(high.Process(low2.Process(low.Process(mix.Left[i] + mix.Right[i]))));
                sum += x * x;
            }
            power[band] = sum;
        });
        double total = power.Sum() + 1e-12;
        return [.. power.Select(p => 10f * MathF.Log10((float)(p / total) + 1e-9f))];
    }
}
