/*
 * Renders one struck keyboard note per call into a fresh array, keeping nothing between calls. Two
 * voices bend a sine sample by sample, the others sum decaying modes with Layer.Ring. The order is
 * the same throughout: Notes.Empty makes room for the held time plus a release, the sound is
 * filled in, and Notes.Release damps the tail last, so that everything added before it dies with
 * the key.
 */
namespace Movaria.SoundTool.Music.Instruments;

public static class Keys
{
    /// <summary>Tine piano: soft notes are round, hard ones bark.</summary>
    public static float[] ElectricPiano(in Tone tone)
    {
        var output = Notes.Empty(tone, release: 0.28f);
        float step = MathF.Tau * tone.Hertz / AudioFormat.SampleRate,
            angle = 0f;
        float level = tone.Velocity * 0.6f,
            levelDecay = Notes.Decay(0.55f + tone.Hertz / 700f);
        // Depth of the phase modulation in the loop. It grows with the square of velocity (0.83 at
        // 0.5, 2.25 at 1) and decays by itself, so a held note turns purer.
        float bark = 0.35f + 1.9f * tone.Velocity * tone.Velocity,
            barkDecay = Notes.Decay(2.4f);
        for (int i = 0; i < output.Length; i++)
        {
            float body = MathF.Sin(angle + bark * MathF.Sin(angle));
            output[i] = MathF.Tanh(body * level * 1.7f) * 0.6f * MathF.Min(1f, i / 96f);
            angle += step;
            // Both sines repeat after Tau, so the wrap is inaudible; it keeps the angle small
            // enough for float precision on long notes.
            if (angle > MathF.Tau)
                angle -= MathF.Tau;
            level *= levelDecay;
            bark *= barkDecay;
        }
        // Has to follow the loop, which assigns to output and would wipe out anything rung in
        // earlier.
        Layer.Ring(output, new Mode(tone.Hertz * 7.02f, 0.13f * tone.Velocity, 0.7f)); // the tine itself
        Layer.Ring(output, new Mode(tone.Hertz * 4.01f, 0.11f * tone.Velocity, 1.2f));
        return Notes.Release(output, tone);
    }

    /// <summary>House piano: bright, hammered, short.</summary>
    public static float[] Piano(in Tone tone)
    {
        var output = Notes.Empty(tone, release: 0.2f);
        // Drops overtones above roughly 9000 Hz: 440 Hz gets the full 16, 1760 Hz only 5.
        int partials = (int)MathF.Min(16, 9000f / tone.Hertz);
        for (int k = 1; k <= partials; k++)
        {
            float hertz = tone.Hertz * k * MathF.Sqrt(1f + 0.0004f * k * k); // stiff strings stretch the overtones
            float level = tone.Velocity * 0.5f / MathF.Pow(k, 1.75f - 0.75f * tone.Velocity);
            // 6.9 / rate is the time in which e^(-rate * t) falls to a thousandth; higher partials
            // and higher keys get shorter ones.
            Layer.Ring(output, new Mode(hertz, k % 2 == 0 ? level : -level, 6.9f / (1.1f + 0.8f * k + tone.Hertz / 500f)));
        }
        // Needs no length check as long as the 0.2 s release alone holds more than 60 samples.
        for (int i = 0; i < 60; i++)
            output[i] *= i / 60f;
        return Notes.Release(output, tone);
    }

    /// <summary>Struck metal bars with a turning fan above them.</summary>
    public static float[] Vibraphone(in Tone tone)
    {
        var output = Notes.Empty(tone, release: 1.3f);
        Layer.Ring(output, new Mode(tone.Hertz, 0.55f * tone.Velocity, 4.6f));
        Layer.Ring(output, new Mode(tone.Hertz * 3.98f, 0.17f * tone.Velocity, 1.2f));
        Layer.Ring(output, new Mode(tone.Hertz * 10.1f, 0.06f * tone.Velocity, 0.25f));
        for (int i = 0; i < output.Length; i++)
            output[i] *= 0.92f + 0.08f * MathF.Sin(i * (MathF.Tau * 5.1f / AudioFormat.SampleRate));
        return Notes.Release(output, tone);
    }

    /// <summary>Concert piano: three strings per key that first sound together and then ring on apart, and a felt hammer.</summary>
    public static float[] Grand(in Tone tone)
    {
        var output = Notes.Empty(tone, release: 0.35f);
        int partials = (int)MathF.Min(12, 8000f / tone.Hertz);
        // Scales the decay rates by pitch: 1 at 261.6 Hz, about 2.1 two octaves higher, so treble
        // dies sooner.
        float low = MathF.Pow(tone.Hertz / 261.6f, 0.55f);
        for (int k = 1; k <= partials; k++)
        {
            float hertz = tone.Hertz * k * MathF.Sqrt(1f + 0.00035f * k * k);
            float level = tone.Velocity * 0.5f / MathF.Pow(k, 2.1f - 0.9f * tone.Velocity) * (k % 7 == 0 ? 0.3f : 1f);
            float decay = (1.3f + 0.45f * k) * low;
            Layer.Ring(output, new Mode(hertz, level * 0.72f, 6.9f / decay));
            // The remaining 28 % of the level goes to a slightly sharp mode that decays at 0.28 of
            // the rate. It beats slowly against the first (0.26 Hz at 440 Hz) and is what remains
            // late in the note.
            if (k <= 6)
                Layer.Ring(output, new Mode(hertz * 1.0006f, level * 0.28f, 6.9f / (decay * 0.28f)));
        }
        var felt = Layer.Burst(900f + 900f * tone.Velocity, 0.7f, 0.001f, 0.035f, tone.Seed);
        for (int i = 0; i < felt.Length && i < output.Length; i++)
            output[i] += felt[i] * 0.06f * tone.Velocity;
        for (int i = 0; i < 70; i++)
            output[i] *= i / 70f;
        return Notes.Release(output, tone);
    }

    /// <summary>The other electric piano: steel reeds, hollow when soft, rude when hard.</summary>
    public static float[] ReedPiano(in Tone tone)
    {
        var output = Notes.Empty(tone, release: 0.16f);
        float angle = 0f,
            step = MathF.Tau * tone.Hertz / AudioFormat.SampleRate;
        float level = tone.Velocity,
            decay = Notes.Decay(1.1f + tone.Hertz / 500f);
        float bite = 0.5f + 2.6f * tone.Velocity * tone.Velocity,
            biteDecay = Notes.Decay(3.5f);
        for (int i = 0; i < output.Length; i++)
        {
            float reed = MathF.Sin(angle);
            // The 0.22 offset makes the clipping lopsided, which adds even overtones. The second
            // Tanh subtracts what the offset alone would give, and must use the same current bite,
            // or silence would not sit at zero.
            output[i] = (MathF.Tanh((reed + 0.22f) * (0.8f + bite)) - MathF.Tanh(0.22f * (0.8f + bite))) * level * 0.42f * MathF.Min(1f, i / 90f);
            angle += step;
            if (angle > MathF.Tau)
                angle -= MathF.Tau;
            level *= decay;
            bite *= biteDecay;
        }
        Layer.Ring(output, new Mode(tone.Hertz * 5.1f, 0.06f * tone.Velocity, 0.12f));
        return Notes.Release(output, tone);
    }
}
