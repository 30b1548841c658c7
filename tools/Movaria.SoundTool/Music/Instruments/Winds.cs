/*
 * Renders sustained melody notes from oscillators and filtered breath noise. In both voices one
 * slow wave drives the vibrato and the loudness together, and fast exponentials shape the attack.
 * Notes.Swell then bends the loudness over the held time, and Notes.Release damps what follows.
 */
using Movaria.Sound.Effects;

namespace Movaria.SoundTool.Music.Instruments;

/// <summary>Single players who carry a tune.</summary>
public static class Winds
{
    public static float[] Flute(in Tone tone)
    {
        var output = Notes.Empty(tone, release: 0.1f);
        var noise = new Noise(tone.Seed);
        Oscillator pipe = default,
            octave = default,
            twelfth = default;
        // The breath is centred an octave above the note, but no higher than 6000 Hz.
        var air = Biquad.BandPass(MathF.Min(tone.Hertz * 2f, 6000f), 1.4f);
        for (int i = 0; i < output.Length; i++)
        {
            float t = (float)i / AudioFormat.SampleRate;
            // Zero until 0.2 s and full from 0.6 s, about five swings a second. Pitch and loudness
            // share it and so stay in step.
            float wave = MathF.Sin(t * 32f) * Math.Clamp(t * 2.5f - 0.5f, 0f, 1f);
            float hertz = tone.Hertz * (1f + 0.0025f * wave - 0.01f * MathF.Exp(-t * 45f));
            // Makes the breath noise strongest at the attack: its share falls from 0.59 to 0.09.
            float tongue = MathF.Exp(-t * 35f);
            float sound =
                pipe.Sine(hertz)
                + (0.22f + 0.25f * tone.Velocity) * octave.Sine(hertz * 2f)
                + 0.09f * twelfth.Sine(hertz * 3f)
                + air.Process(noise.Next()) * (0.09f + 0.5f * tongue);
            output[i] = sound * 0.45f * tone.Velocity * MathF.Min(1f, t / 0.035f) * (1f + 0.12f * wave) * Notes.Swell(t, tone.Seconds);
        }
        return Notes.Release(output, tone);
    }

    /// <summary>Something between a saxophone and a clarinet: a reed, a bent pipe, a human breath.</summary>
    public static float[] Reed(in Tone tone)
    {
        var output = Notes.Empty(tone, release: 0.09f);
        var noise = new Noise(tone.Seed);
        Oscillator reed = new(0.2f),
            edge = new(0.6f);
        Biquad pipe = default,
            horn = Biquad.Peak(820f, 1.3f, 5f),
            nose = Biquad.Peak(2300f, 1.8f, 4f),
            air = Biquad.BandPass(2600f, 0.7f);
        for (int i = 0; i < output.Length; i++)
        {
            float t = (float)i / AudioFormat.SampleRate;
            float wave = MathF.Sin(t * 33f) * Math.Clamp(t * 2.2f - 0.6f, 0f, 1f);
            // Scoops up from 3 % below, roughly half a semitone.
            float hertz = tone.Hertz * (1f + 0.005f * wave - 0.03f * MathF.Exp(-t * 32f));
            // Cutoff rises with pitch and velocity, so hard notes are brighter; the vibrato wave
            // moves it a little too.
            if ((i & 15) == 0)
                pipe.SetLowPass((tone.Hertz * 2f + 2600f * tone.Velocity) * (0.75f + 0.25f * MathF.Exp(-t * 6f) + 0.06f * wave), 0.7f);
            float raw = reed.Pulse(hertz, 0.36f) * 0.5f + edge.Saw(hertz) * 0.4f + air.Process(noise.Next()) * (0.05f + 0.3f * MathF.Exp(-t * 40f));
            // The low-pass moves with the note, while the two peaks after it stay at fixed
            // frequencies and give every pitch the same body.
            output[i] =
                nose.Process(horn.Process(pipe.Process(raw)))
                * 0.35f
                * tone.Velocity
                * MathF.Min(1f, t / 0.028f)
                * (1f + 0.08f * wave)
                * Notes.Swell(t, tone.Seconds);
        }
        return Notes.Release(output, tone);
    }
}
