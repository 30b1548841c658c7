using Movaria.Sound.Effects;

namespace Movaria.Sound.Synthesis.Music;

/// <summary>How loud a track is, and whether it can be heard through the others.</summary>
/// <param name="Clarity">dB against all other tracks together, in the band where this track stands out most. Below -12 it is as good as masked.</param>
/// <param name="Hertz">Middle of that band.</param>
public sealed record TrackBalance(string Name, float Lufs, float Clarity, float Hertz)
{
    private static readonly float[] Centres = [80f, 250f, 700f, 2000f, 6000f];
    private const int HopFrames = AudioFormat.SampleRate / 10;

    public static TrackBalance[] Measure(string[] names, StereoBuffer[] tracks)
    {
        var bands = tracks.AsParallel().AsOrdered().Select(track => Centres.Select(hertz => Power(track, hertz)).ToArray()).ToArray();
        return
        [
            .. names
                .AsParallel()
                .AsOrdered()
                .Select(
                    (name, track) =>
                    {
                        var (clarity, hertz) = Enumerable
                            .Range(0, Centres.Length)
                            .Select(band => (Against([.. bands.Select(b => b[band])], track), Centres[band]))
                            .Max();
                        return new TrackBalance(name, Loudness.Measure(tracks[track]), clarity, hertz);
                    }
                ),
        ];
    }

    /// <summary>Median over the moments in which the track plays.</summary>
    private static float Against(float[][] powers, int track)
    {
        float loudest = powers[track].Max();
        var ratios = new List<float>();
        for (int hop = 0; hop < powers[track].Length; hop++)
        {
            float own = powers[track][hop];
            if (own > loudest * 0.02f)
                ratios.Add(10f * MathF.Log10(own / (powers.Sum(p => p[hop]) - own + 1e-12f)));
        }
        ratios.Sort();
        return ratios.Count == 0 ? -99f : ratios[ratios.Count / 2];
    }

    private static float[] Power(StereoBuffer track, float hertz)
    {
        var filter = Biquad.BandPass(hertz, 0.8f);
        var power = new float[track.Frames / HopFrames + 1];
        for (int i = 0; i < track.Frames; i++)
        {
            float x = filter.Process(track.Left[i] + track.Right[i]);
            power[i / HopFrames] += x * x;
        }
        return power;
    }
}
