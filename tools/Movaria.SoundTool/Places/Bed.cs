using Movaria.Sound.Effects;

namespace Movaria.SoundTool.Places;

/// <summary>What ambiences are layered from.</summary>
internal static class Bed
{
    /// <summary>A band of noise that differs left and right, swelling as a curve over seconds says.</summary>
    public static StereoBuffer Wash(this StereoBuffer sound, Biquad band, float gain, uint seed, Func<double, float>? swell = null)
    {
        for (int side = 0; side < 2; side++)
        {
            var noise = new Noise(seed * 2 + (uint)side);
            var filter = band;
            double lag = side * 0.25;
            var layer = Layer.Render(sound.Seconds, t => filter.Process(noise.Next()) * (swell?.Invoke(t + lag) ?? 1));
            sound.Add(layer, 0, gain, side == 0 ? -0.8f : 0.8f);
        }

        return sound;
    }

    /// <summary>Single events at uneven distances, from all sides, some nearer than others.</summary>
    public static StereoBuffer Scatter(this StereoBuffer sound, double every, float gain, uint seed, Func<float, float[]> ofChance)
    {
        var dice = new Noise(seed);
        for (double at = every * dice.Unit(); at < sound.Seconds; at += every * dice.Between(0.4f, 1.6f))
            sound.Add(ofChance(dice.Unit()), at, gain * dice.Between(0.35f, 1), dice.Next() * 0.8f);
        return sound;
    }

    /// <summary>Lays a loop under the whole length.</summary>
    public static StereoBuffer Under(this StereoBuffer sound, StereoBuffer loop, float gain)
    {
        for (double at = 0; at < sound.Seconds; at += loop.Seconds)
            sound.Add(loop, at, gain);
        return sound;
    }

    /// <summary>Closes the loop and sets its peak.</summary>
    public static StereoBuffer Endless(this StereoBuffer sound, float peak) => sound.Filter(Biquad.HighPass(36)).Loop(2).Normalise(peak);

    /// <summary>Wind that comes and goes without a beat, between 0.2 and 1.</summary>
    public static float Gusts(double t) => 0.6f + 0.4f * (float)(Math.Sin(t * 0.53) * Math.Sin(t * 0.19 + 1));

    /// <summary>1 at each beat, falling off until the next; the higher the sharpness, the sooner.</summary>
    public static float Throb(double t, double hertz, float sharpness) => MathF.Pow(0.5f + 0.5f * (float)Math.Cos(Math.Tau * hertz * t), sharpness);

    /// <summary>A tone with its overtones, which fall by a power of their number: motors, horns, sirens.</summary>
    public static float[] Drone(double seconds, Func<double, double> hertz, int overtones, double fall = 1, Func<double, float>? level = null)
    {
        double[] gains = [.. Enumerable.Range(1, overtones).Select(k => Math.Pow(k, -fall))];
        double phase = 0;
        return Layer.Render(seconds, t =>
        {
            phase += Math.Tau * hertz(t) / AudioFormat.SampleRate;
            double sum = 0;
            for (int k = 0; k < overtones; k++)
                sum += Math.Sin(phase * (k + 1)) * gains[k];
            return (float)sum * (level?.Invoke(t) ?? 1);
        });
    }

    /// <summary>Rises and falls once in so many seconds.</summary>
    public static Func<double, float> Arch(double seconds) => t => MathF.Sqrt(MathF.Max(0, (float)Math.Sin(Math.PI * t / seconds)));

    /// <summary>Steel on steel.</summary>
    public static float[] Clank(float hertz) =>
        Layer.Struck(new Mode(hertz, 0.6f, 0.5f), new Mode(hertz * 2.76f, 0.5f, 0.3f), new Mode(hertz * 5.4f, 0.3f, 0.15f));
}
