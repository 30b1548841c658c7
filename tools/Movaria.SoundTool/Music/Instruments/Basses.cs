/*
 * Renders single bass notes into sample buffers. Upright, Analogue and Sub fill a buffer from
 * Notes.Empty, scale it by velocity and end it with Notes.Release; Pick and Slap start from the
 * finished note of another instrument and lay a second sound over it. Oscillators and filters are
 * created inside each call because they carry state from sample to sample, so one note leaves
 * nothing behind for the next.
 */
using Movaria.Sound.Effects;

namespace Movaria.SoundTool.Music.Instruments;

public static class Basses
{
    /// <summary>Double bass: soft finger, much wood, soon gone.</summary>
    public static float[] Upright(in Tone tone)
    {
        var output = Notes.Empty(tone, release: 0.09f);
        float[] levels = [0.62f, 0.42f, 0.2f, 0.12f, 0.07f, 0.04f];
        // Higher partials ring shorter: the last value falls from about 2.5 for the fundamental to
        // 0.67 for the sixth, so the tone darkens as it fades.
        for (int k = 1; k <= levels.Length; k++)
            Layer.Ring(output, new Mode(tone.Hertz * k, levels[k - 1] * tone.Velocity, 6.9f / (1.3f + 1.5f * k)));
        var finger = Layer.Burst(620f, 0.9f, 0.002f, 0.05f, tone.Seed);
        // Both lengths are checked because a short note can end before the finger noise does.
        for (int i = 0; i < finger.Length && i < output.Length; i++)
            output[i] += finger[i] * 0.16f * tone.Velocity;
        // Fades in over 260 samples, after the finger is mixed in, so that neither layer starts
        // with a click.
        for (int i = 0; i < output.Length; i++)
            output[i] *= MathF.Min(1f, i / 260f);
        return Notes.Release(output, tone);
    }

    /// <summary>Played with a plectrum: the wire of a string over the weight of its lowest two tones.</summary>
    public static float[] Pick(in Tone tone)
    {
        var output = Wire(tone);
        for (int i = 0; i < output.Length; i++)
            output[i] *= 0.55f;
        var weight = Notes.Empty(tone, release: 0.1f);
        Layer.Ring(weight, new Mode(tone.Hertz, 0.6f * tone.Velocity, 3.2f));
        Layer.Ring(weight, new Mode(tone.Hertz * 2f, 0.3f * tone.Velocity, 1.8f));
        // The result is ignored, so this relies on Release fading the array in place. Only the
        // weight is released here, before it joins the wire.
        Notes.Release(weight, tone);
        for (int i = 0; i < output.Length && i < weight.Length; i++)
            output[i] += weight[i] * MathF.Min(1f, i / 200f);
        return output;
    }

    /// <summary>
    /// Built once and shared by the notes of Pick, which scales the returned buffer in place and so
    /// needs a fresh one from each call.
    /// </summary>
    private static readonly Instrument Wire = Guitar.String(2.4f, 2400f);

    /// <summary>Thumb on the string: it hits the frets before it sounds.</summary>
    public static float[] Slap(in Tone tone)
    {
        // The string gets 10 per cent more velocity, capped at 1: 0.8 becomes 0.88, 0.95 becomes
        // 1. The fret noise below uses the velocity as played.
        var output = Synths.FingerBass(tone with { Velocity = MathF.Min(1f, tone.Velocity * 1.1f) });
        var fret = Layer.Struck(new Mode(tone.Hertz * 9.1f, 0.3f, 0.05f), new Mode(2400f, 0.22f, 0.03f), new Mode(3700f, 0.14f, 0.02f));
        // Squared, so the slap belongs to accents: 0.9 at full velocity, only 0.225 at half.
        float hit = tone.Velocity * tone.Velocity * 0.9f;
        for (int i = 0; i < fret.Length && i < output.Length; i++)
            output[i] += fret[i] * hit;
        return output;
    }

    /// <summary>Fat analogue synthesiser whose filter opens with every accent.</summary>
    public static Instrument Analogue(float resonance = 2.2f, float open = 1400f, float closing = 9f) =>
        (in Tone tone) =>
        {
            var output = Notes.Empty(tone, release: 0.05f);
            Oscillator square = new(0.1f),
                saw = new(0.5f),
                sub = new(0f);
            Biquad first = default,
                second = default;
            for (int i = 0; i < output.Length; i++)
            {
                float t = (float)i / AudioFormat.SampleRate;
                // The filters are retuned every 16 samples to save work. Sample 0 passes the test,
                // so they are set before their first use.
                if ((i & 15) == 0)
                {
                    // For a note of 55 Hz at full velocity the cutoff starts at 90 + 55 + 1400 =
                    // 1545 Hz and sinks towards 145; at half velocity it starts at 495.
                    float cutoff = 90f + tone.Hertz + open * tone.Velocity * tone.Velocity * MathF.Exp(-t * closing);
                    first.SetLowPass(cutoff, resonance);
                    second.SetLowPass(cutoff * 1.4f, 0.6f);
                }
                // The saw runs about 7 cents sharp of the square, so the two beat slowly. The sine
                // below skips the filters and keeps the bottom steady as they close.
                float sound = second.Process(first.Process(square.Pulse(tone.Hertz, 0.42f) * 0.55f + saw.Saw(tone.Hertz * 1.004f) * 0.45f));
                output[i] =
                    (MathF.Tanh(sound * 1.1f) * 0.5f + sub.Sine(tone.Hertz) * 0.3f) * MathF.Min(1f, t / 0.003f) * (0.5f + 0.5f * tone.Velocity);
            }
            return Notes.Release(output, tone);
        };

    /// <summary>Almost a pure tone: felt more than heard.</summary>
    public static float[] Sub(in Tone tone)
    {
        var output = Notes.Empty(tone, release: 0.09f);
        Oscillator deep = default,
            octave = default;
        for (int i = 0; i < output.Length; i++)
        {
            float t = (float)i / AudioFormat.SampleRate;
            // Starts about a semitone sharp and settles within some 50 ms, which gives the onset
            // an edge. Both oscillators share it, so the octave stays in tune.
            float glide = 1f + 0.06f * MathF.Exp(-t * 60f);
            output[i] =
                MathF.Tanh((deep.Sine(tone.Hertz * glide) + 0.18f * octave.Sine(tone.Hertz * 2f * glide)) * 1.3f)
                * 0.6f
                * tone.Velocity
                * MathF.Min(1f, t / 0.006f)
                * MathF.Exp(-t * 0.5f);
        }
        return Notes.Release(output, tone);
    }
}
