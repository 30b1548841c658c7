/*
 * Builds two crowd sounds out of single synthetic voices: Murmur, which is made to loop, and
 * Cheer, which fades out. Talker and Shout each render one voice as a sawtooth with some noise,
 * sent through two band-pass filters that sit on a vowel's formants. The callers spread these
 * voices over loudness and stereo. Each voice gets its own seed, so no two of them move in step.
 */
using Movaria.Sound.Effects;

namespace Movaria.SoundTool.City;

/// <summary>People: many small voices, each with its own pitch, vowels and pauses.</summary>
internal static class Crowd
{
    /// <summary>First two formants of a, e, i, o, u.</summary>
    private static readonly (float First, float Second)[] Vowels = [(730, 1250), (530, 1850), (300, 2250), (520, 900), (330, 800)];

    public static StereoBuffer Murmur()
    {
        var sound = new StereoBuffer(14.0);
        for (uint i = 0; i < 26; i++)
        {
            float pan = MathF.Sin(i * 2.4f) * 0.9f;
            // Even voices are low and odd ones high. The sine keeps the gain between 0.3 and 0.8,
            // as if some stood further away.
            sound.Add(Talker(14f, i % 2 == 0 ? 115f : 205f, i + 200), 0, 0.3f + 0.5f * MathF.Abs(MathF.Sin(i * 1.7f)), pan);
        }
        return sound.Filter(Biquad.LowPass(3800f)).Filter(Biquad.HighPass(140f)).Room(1.1f, 0.35f, 0.5f).Loop(2.0).Normalise(-12f);
    }

    public static StereoBuffer Cheer()
    {
        var noise = new Noise(301);
        var sound = new StereoBuffer(5.5);
        for (uint i = 0; i < 34; i++)
            sound.Add(Shout(noise.Between(170f, 430f), i + 320), noise.Unit() * 0.25, noise.Between(0.2f, 0.6f), noise.Next() * 0.9f);
        for (int i = 0; i < 420; i++) // applause
        {
            double at = 0.3 + 3.9 * noise.Unit();
            // Full until 3 seconds, then thinner: the last claps, at 4.2, still get 0.2 / 1.4 =
            // 0.14, so the gain doesn't fall below zero.
            float fade = (float)(at < 3 ? 1 : (4.4 - at) / 1.4);
            sound.Add(
                Layer.Burst(noise.Between(900f, 2400f), 1.3f, 0.0006f, 0.025f, (uint)(400 + i)),
                at,
                noise.Between(0.08f, 0.3f) * fade,
                noise.Next()
            );
        }
        return sound.Filter(Biquad.HighPass(150f)).Room(1.4f, 0.3f).Trim(-50f).Normalise(-7f);
    }

    private static float[] Talker(float seconds, float pitch, uint seed)
    {
        var noise = new Noise(seed);
        Biquad first = default,
            second = default;
        float phase = 0,
            loudness = 0,
            target = 0,
            hertz = pitch,
            hertzTarget = pitch,
            a = 500,
            b = 1500,
            aTarget = 500,
            bTarget = 1500;
        int left = 0;
        return Layer.Render(seconds, _ =>
        {
            // Counts down samples. It starts at 0, so the very first sample chooses a syllable.
            if (left-- <= 0) // next syllable
            {
                left = (int)(noise.Between(0.09f, 0.24f) * AudioFormat.SampleRate);
                // About a quarter of the syllables are silent, which makes the pauses. In the
                // choice of vowel, 4.99 keeps the index at 4 or below even for a draw of 1.
                target = noise.Unit() < 0.24f ? 0f : noise.Between(0.4f, 1f);
                (aTarget, bTarget) = Vowels[(int)(noise.Unit() * 4.99f)];
                hertzTarget = pitch * noise.Between(0.85f, 1.3f);
            }
            // New filter coefficients only every 64 samples, to save work. Each time the formants
            // cover 6% of the way left: from 500 towards 730, first to 513.8. A jump would be
            // heard as a click.
            if ((left & 63) == 0)
            {
                a += (aTarget - a) * 0.06f;
                b += (bTarget - b) * 0.06f;
                first.SetBandPass(a, 5f);
                second.SetBandPass(b, 7f);
            }
            hertz += (hertzTarget - hertz) * 0.0004f;
            loudness += (target - loudness) * 0.0008f;
            // The phase is summed up rather than computed from the time, so a changing pitch bends
            // the wave without breaking it.
            phase += hertz / AudioFormat.SampleRate;
            phase -= (int)phase;
            float throat = (1f - 2f * phase) * 0.8f + noise.Next() * 0.12f;
            return (first.Process(throat) + 0.6f * second.Process(throat)) * loudness;
        });
    }

    private static float[] Shout(float pitch, uint seed)
    {
        var noise = new Noise(seed);
        float length = noise.Between(1.6f, 3.6f),
            phase = 0;
        // Only the open vowels a and o, with formants raised by a tenth, 730 to 803, as in a
        // strained voice.
        var (a, b) = noise.Next() > 0 ? Vowels[0] : Vowels[3];
        Biquad first = Biquad.BandPass(a * 1.1f, 4f),
            second = Biquad.BandPass(b * 1.1f, 5f);
        return Layer.Render(length, t =>
        {
            float part = (float)t / length;
            // The pitch rises and falls again: 200 Hz starts at 170, peaks at 270 after about a
            // third of the shout and ends at 170, with a slight vibrato on top.
            float hertz = pitch * (0.85f + 0.5f * MathF.Sin(MathF.PI * MathF.Pow(part, 0.6f))) * (1f + 0.012f * MathF.Sin((float)t * 36f));
            phase += hertz / AudioFormat.SampleRate;
            phase -= (int)phase;
            float throat = (1f - 2f * phase) + noise.Next() * 0.35f;
            // Rises within 0.12 seconds and reaches zero at the end, so the voice neither starts
            // nor stops with a click.
            float envelope = MathF.Min(1f, (float)t / 0.12f) * MathF.Pow(1f - part, 0.7f);
            return (first.Process(throat) + 0.8f * second.Process(throat)) * envelope;
        });
    }
}
