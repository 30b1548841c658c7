/*
 * Renders unpitched and fixed-pitch hits, and one noise sweep, each into its own array. Tone
 * supplies velocity and, where noise is used, the seed; its pitch is ignored throughout, and its
 * length matters only to Riser. Hence nothing here goes through Notes.Empty or Notes.Release: each
 * sound brings its own length and ending.
 */
using Movaria.Sound.Effects;

namespace Movaria.SoundTool.Music.Instruments;

/// <summary>What hangs and stands around the drum kit.</summary>
public static class Percussion
{
    public static Instrument Conga(float hertz, bool open) =>
        (in Tone tone) =>
        {
            // A harder stroke raises the lowest mode by up to 5 % at velocity 1; the two upper
            // modes stay where they are.
            float bend = 1f + 0.05f * tone.Velocity;
            var output = Layer.Struck(
                new Mode(hertz * bend, 0.8f, open ? 0.42f : 0.1f),
                new Mode(hertz * 1.62f, 0.35f, open ? 0.2f : 0.07f),
                new Mode(hertz * 2.9f, 0.2f, 0.06f)
            );
            var skin = Layer.Burst(open ? 900f : 2100f, 0.9f, 0.0006f, 0.03f, tone.Seed);
            // The skin noise may be shorter than the ringing, so it counts as silence once it has
            // run out.
            for (int i = 0; i < output.Length; i++)
                output[i] = (output[i] + (i < skin.Length ? skin[i] * 0.45f : 0f)) * tone.Velocity;
            return output;
        };

    public static float[] Tambourine(in Tone tone)
    {
        var noise = new Noise(tone.Seed);
        var output = new float[(int)(0.2f * AudioFormat.SampleRate)];
        // These draws come from the same generator as the hiss below, so changing their number or
        // order changes the whole sound for a given seed.
        for (int i = 0; i < 9; i++)
            Layer.Ring(output, new Mode(noise.Between(5200f, 11500f), noise.Between(0.06f, 0.14f), noise.Between(0.08f, 0.2f)));
        var jingles = Biquad.HighPass(5800f);
        for (int i = 0; i < output.Length; i++)
        {
            float t = (float)i / AudioFormat.SampleRate;
            // Two strokes: one at the start and one half as strong that swells to its peak at 22
            // ms, where the sum is about 0.87.
            float shake = MathF.Exp(-t * 45f) + 0.5f * MathF.Exp(-MathF.Abs(t - 0.022f) * 160f);
            output[i] =
                (output[i] + jingles.Process(noise.Next()) * 0.5f * shake)
                * tone.Velocity
                * MathF.Min(1f, (0.2f - t) * 40f)
                * MathF.Min(1f, t / 0.001f);
        }
        return output;
    }

    public static float[] Cowbell(in Tone tone)
    {
        // Both start at phase 0 and run at fixed pitches, so cowbell notes differ in loudness
        // alone.
        Oscillator low = default,
            high = default;
        var clang = Biquad.BandPass(880f, 1.1f);
        var output = new float[(int)(0.26f * AudioFormat.SampleRate)];
        for (int i = 0; i < output.Length; i++)
        {
            float t = (float)i / AudioFormat.SampleRate;
            // A fast decay gives the knock and a slow one the ring; the last factor fades the
            // final 33 ms to zero.
            output[i] =
                clang.Process(low.Pulse(562f, 0.5f) + high.Pulse(845f, 0.5f))
                * (0.6f * MathF.Exp(-t * 60f) + 0.4f * MathF.Exp(-t * 15f))
                * tone.Velocity
                * 0.6f
                * MathF.Min(1f, (0.26f - t) * 30f);
        }
        return output;
    }

    public static float[] Woodblock(in Tone tone)
    {
        var output = Layer.Struck(new Mode(1080f, 0.8f, 0.07f), new Mode(1790f, 0.4f, 0.045f), new Mode(3050f, 0.2f, 0.02f));
        for (int i = 0; i < output.Length; i++)
            output[i] *= tone.Velocity;
        return output;
    }

    public static float[] Snap(in Tone tone)
    {
        var output = Layer.Burst(2300f, 1.6f, 0.0008f, 0.07f, tone.Seed);
        var skin = Layer.Struck(new Mode(1650f, 0.35f, 0.03f));
        // The burst sets the length; any ringing beyond its end is cut.
        for (int i = 0; i < output.Length; i++)
            output[i] = (output[i] + (i < skin.Length ? skin[i] : 0f)) * tone.Velocity;
        return output;
    }

    /// <summary>Noise that climbs for as long as the note lasts: leads into a new part.</summary>
    public static float[] Riser(in Tone tone)
    {
        var noise = new Noise(tone.Seed);
        Biquad band = default;
        var output = new float[(int)(tone.Seconds * AudioFormat.SampleRate)];
        for (int i = 0; i < output.Length; i++)
        {
            float part = (float)i / output.Length;
            // Retuned every 32 samples to save work. Index 0 is included, so the empty filter is
            // set before its first use. The centre climbs evenly in octaves: 300 Hz, about 1470 Hz
            // halfway, 7200 Hz at the end.
            if ((i & 31) == 0)
                band.SetBandPass(300f * MathF.Pow(24f, part), 1.6f);
            // Loudness rises with the square of the position, then falls to zero within the last
            // sixtieth, since no release follows.
            output[i] = band.Process(noise.Next()) * part * part * tone.Velocity * MathF.Min(1f, (1f - part) * 60f);
        }
        return output;
    }
}
