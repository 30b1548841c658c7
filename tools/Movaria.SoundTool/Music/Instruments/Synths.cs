/*
 * Renders bass, pad, pluck and lead notes by sending bright oscillators through a low-pass filter
 * whose cutoff moves during the note. Oscillators and filters carry state from sample to sample
 * and are created anew for each note, so they have to be run in order from index 0. Pad and Lead
 * return an Instrument that remembers its settings; the others are instruments themselves. Each
 * allocates with Notes.Empty and ends with Notes.Release.
 */
using Movaria.Sound.Effects;

namespace Movaria.SoundTool.Music.Instruments;

public static class Synths
{
    /// <summary>Round electric bass: the finger's attack is in the filter, the weight in a sine.</summary>
    public static float[] FingerBass(in Tone tone)
    {
        var output = Notes.Empty(tone, release: 0.05f);
        var saw = new Oscillator(0.5f);
        var sub = new Oscillator(0f);
        Biquad first = default,
            second = default;
        for (int i = 0; i < output.Length; i++)
        {
            float t = (float)i / AudioFormat.SampleRate;
            // Filter settings are renewed only every 16 samples, which is cheaper and still
            // smooth. The test is true at index 0, so the default filters are never run unset.
            if ((i & 15) == 0)
            {
                // The cutoff follows the pitch, so the tone colour stays alike over the range: at
                // velocity 1 it falls from 11.2 to 2.2 times the note.
                float cutoff = tone.Hertz * (2.2f + 9f * tone.Velocity * MathF.Exp(-t * 11f));
                first.SetLowPass(cutoff, 0.9f);
                second.SetLowPass(cutoff * 1.3f, 0.6f);
            }
            // The sine bypasses the filters and keeps the fundamental firm after they have closed.
            float sound = second.Process(first.Process(saw.Saw(tone.Hertz))) * 0.75f + sub.Sine(tone.Hertz) * 0.55f;
            // Velocity scales the result after Tanh, so soft notes get quieter without losing
            // saturation.
            output[i] = MathF.Tanh(sound * 1.5f) * 0.6f * (0.4f + 0.6f * tone.Velocity) * MathF.Exp(-t * 1.1f) * MathF.Min(1f, t / 0.003f);
        }
        return Notes.Release(output, tone);
    }

    /// <summary>Two fat sawtooths closing quickly: drives every eighth note.</summary>
    public static float[] DriveBass(in Tone tone)
    {
        var output = Notes.Empty(tone, release: 0.04f);
        Oscillator a = new(0.1f),
            b = new(0.6f),
            sub = new(0f);
        Biquad first = default,
            second = default;
        for (int i = 0; i < output.Length; i++)
        {
            float t = (float)i / AudioFormat.SampleRate;
            if ((i & 15) == 0)
            {
                // Velocity acts only here: a soft note is duller, with no volume factor of its
                // own. The cutoff is in plain hertz, falling from 2260 to 160 at velocity 1.
                float cutoff = 160f + 2100f * tone.Velocity * MathF.Exp(-t * 13f);
                first.SetLowPass(cutoff, 1.3f);
                second.SetLowPass(cutoff * 1.2f, 0.6f);
            }
            // The pair lies 0.6 % apart and beats slowly, about 0.33 times a second at 55 Hz.
            float sound = second.Process(first.Process(a.Saw(tone.Hertz * 1.003f) + b.Saw(tone.Hertz * 0.997f)));
            output[i] = (MathF.Tanh(sound * 0.9f) * 0.5f + sub.Sine(tone.Hertz) * 0.35f) * MathF.Min(1f, t / 0.002f);
        }
        return Notes.Release(output, tone);
    }

    /// <summary>Many sawtooths slightly out of tune behind a slow filter. Play it left and right for width.</summary>
    public static Instrument Pad(float attack, float brightness, float release = 0.9f) =>
        (in Tone tone) =>
        {
            var output = Notes.Empty(tone, release);
            var noise = new Noise(tone.Seed);
            const int count = 5;
            var saws = new Oscillator[count];
            var hertz = new float[count];
            for (int n = 0; n < count; n++)
            {
                // Random start phases and tunings come from the seed, so two notes with different
                // seeds differ enough to be spread left and right, while the same seed repeats
                // exactly.
                saws[n] = new Oscillator(noise.Unit());
                // Spreads the voices evenly from -0.64 % to +0.64 % around the pitch, plus a
                // little chance.
                hertz[n] = tone.Hertz * (1f + (n - 2) * 0.0032f + noise.Next() * 0.0008f);
            }
            Biquad first = default;
            float drift = noise.Unit() * 6f;
            for (int i = 0; i < output.Length; i++)
            {
                float t = (float)i / AudioFormat.SampleRate;
                if ((i & 31) == 0)
                {
                    // The filter takes 1.6 times the attack to open, so the sound still brightens
                    // after full volume is reached.
                    float open = MathF.Min(1f, t / (attack * 1.6f));
                    first.SetLowPass(brightness * (0.45f + 0.55f * open) * (1f + 0.18f * MathF.Sin(t * 0.9f + drift)), 0.6f);
                }
                float sum = 0f;
                // Oscillator is a struct: calling it through the index advances the phase in the
                // array, whereas a copy would leave it standing still.
                for (int n = 0; n < count; n++)
                    sum += saws[n].Saw(hertz[n]);
                output[i] = first.Process(sum) * 0.11f * tone.Velocity * MathF.Min(1f, t / attack);
            }
            return Notes.Release(output, tone);
        };

    /// <summary>Short, bright and gone: for arpeggios.</summary>
    public static float[] Pluck(in Tone tone)
    {
        var output = Notes.Empty(tone, release: 0.25f);
        Oscillator a = new(0.2f),
            b = new(0.7f);
        Biquad filter = default;
        for (int i = 0; i < output.Length; i++)
        {
            float t = (float)i / AudioFormat.SampleRate;
            if ((i & 15) == 0)
                filter.SetLowPass(350f + 5200f * tone.Velocity * MathF.Exp(-t * 16f), 1.1f);
            float sound = filter.Process(a.Saw(tone.Hertz * 0.998f) * 0.6f + b.Pulse(tone.Hertz * 1.002f, 0.35f) * 0.4f);
            // Decays even while the key is held, so a long note fades out by itself.
            output[i] = sound * 0.45f * tone.Velocity * MathF.Exp(-t * 4f) * MathF.Min(1f, t / 0.0015f);
        }
        return Notes.Release(output, tone);
    }

    /// <summary>A singing solo voice: slides into the note and starts to vibrate when it is held.</summary>
    public static Instrument Lead(float brightness, float pulse = 0f) =>
        (in Tone tone) =>
        {
            var output = Notes.Empty(tone, release: 0.16f);
            Oscillator a = new(0.3f),
                b = new(0.8f),
                c = new(0.55f);
            Biquad filter = default;
            for (int i = 0; i < output.Length; i++)
            {
                float t = (float)i / AudioFormat.SampleRate;
                // Vibrato sets in at 0.22 s and is full at about 0.55 s, so short notes stay
                // straight.
                float vibrato = 0.006f * Math.Clamp((t - 0.22f) * 3f, 0f, 1f) * MathF.Sin(t * 34f);
                // Starts 2.2 % flat; after 0.1 s only about 0.05 % is left.
                float hertz = tone.Hertz * (1f + vibrato - 0.022f * MathF.Exp(-t * 38f));
                if ((i & 15) == 0)
                    filter.SetLowPass(brightness * (0.65f + 0.35f * tone.Velocity) * (1f + 0.6f * MathF.Exp(-t * 7f)), 0.85f);
                // A pulse above zero is the pulse width and selects pulse plus saw; zero selects
                // two detuned saws.
                float raw =
                    pulse > 0f
                        ? a.Pulse(hertz, pulse) * 0.55f + b.Saw(hertz * 1.004f) * 0.35f
                        : a.Saw(hertz * 1.0035f) * 0.45f + b.Saw(hertz * 0.9965f) * 0.45f;
                output[i] =
                    (filter.Process(raw) + c.Sine(hertz) * 0.2f)
                    * 0.42f
                    * tone.Velocity
                    * MathF.Min(1f, t / 0.012f)
                    * (0.8f + 0.2f * MathF.Exp(-t * 5f));
            }
            return Notes.Release(output, tone);
        };
}
