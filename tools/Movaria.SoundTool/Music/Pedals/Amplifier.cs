using Movaria.Sound.Effects;

namespace Movaria.SoundTool.Music.Pedals;

/// <summary>Valves and a loudspeaker. Chords must meet here, not before: their tones bend each other.</summary>
public static class Amplifier
{
    /// <param name="drive">1 stays clean, 4 breaks up when hit hard, 20 sings.</param>
    /// <param name="presence">Cutoff of the loudspeaker in Hz.</param>
    public static Action<StereoBuffer> Driven(float drive, float presence = 4300f) =>
        sound =>
        {
            sound.Normalise(0f).Filter(Biquad.HighPass(drive > 3f ? 130f : 80f)).Filter(Biquad.Peak(750f, 0.7f, 3f)).Filter(Biquad.LowPass(6500f));
            Bend(sound.Left, drive);
            Bend(sound.Right, drive);
            sound
                .Filter(Biquad.LowPass(presence, 0.9f))
                .Filter(Biquad.LowPass(presence * 1.35f))
                .Filter(Biquad.Peak(2400f, 1.1f, 3f))
                .Filter(Biquad.Peak(420f, 0.9f, -2.5f))
                .Filter(Biquad.HighPass(75f));
        };

    /// <summary>Bass players drive only the upper half of their sound; the lows stay whole.</summary>
    public static Action<StereoBuffer> Bass(float drive) =>
        sound =>
        {
            sound.Normalise(0f);
            var lows = new StereoBuffer(sound.Seconds).Add(sound).Filter(Biquad.LowPass(190f)).Filter(Biquad.LowPass(190f));
            sound.Filter(Biquad.HighPass(190f)).Filter(Biquad.HighPass(190f));
            Bend(sound.Left, drive);
            Bend(sound.Right, drive);
            sound.Filter(Biquad.LowPass(2800f)).Add(lows, 0, 1f);
        };

    /// <summary>Valves round one half of the wave earlier than the other, which adds the warm even overtones.</summary>
    private static void Bend(float[] samples, float drive)
    {
        const float bias = 0.18f;
        float rest = MathF.Tanh(bias),
            last = 0f;
        for (int i = 0; i < samples.Length; i++)
        {
            // The average of the curve between two samples: far fewer false tones than the curve itself.
            float x = samples[i] * drive + bias,
                step = x - last;
            samples[i] = (MathF.Abs(step) < 0.002f ? MathF.Tanh((x + last) * 0.5f) : (Integral(x) - Integral(last)) / step) - rest;
            last = x;
        }
    }

    private static float Integral(float x)
    {
        float size = MathF.Abs(x);
        return size + MathF.Log(1f + MathF.Exp(-2f * size)) - 0.6931472f;
    }
}
