using Movaria.Sound.Effects;

namespace Movaria.SoundTool.Music.Instruments;

/// <summary>A plucked string: a jolt running round a delay line that swallows highs (after Karplus and Strong).</summary>
public static class Guitar
{
    /// <param name="ring">Seconds until the open string has died away; below 0.2 the palm lies on it.</param>
    public static Instrument String(float ring, float brightness) =>
        (in Tone tone) =>
        {
            float release = MathF.Min(ring, 0.12f);
            var output = Notes.Empty(tone, release);
            float period = AudioFormat.SampleRate / tone.Hertz - 0.5f; // the averaging below delays by half a sample
            int length = (int)period;
            float part = period - length;
            var line = new float[length + 1];
            Pluck(line, Biquad.LowPass(brightness * (0.35f + 0.65f * tone.Velocity), 0.7f), new Noise(tone.Seed));

            float feedback = MathF.Exp(-6.9f / (ring * tone.Hertz));
            int at = 0;
            float last = 0f;
            for (int i = 0; i < output.Length; i++)
            {
                int next = at + 1 == line.Length ? 0 : at + 1;
                float sound = line[at] * part + line[next] * (1f - part); // the next place is one sample younger
                line[at] = (sound + last) * 0.5f * feedback;
                last = sound;
                output[i] = sound * tone.Velocity * 2f;
                at = next;
            }
            int soft = Math.Min(output.Length, (int)(140000f / brightness)); // a fingertip is slower than a plectrum
            for (int i = 0; i < soft; i++)
                output[i] *= (float)i / soft;
            return Notes.Release(output, tone);
        };

    /// <summary>
    /// Fills one period of the string. The ramp makes every note equally strong, the noise no two alike; the softer the pluck, the duller;
    /// picking near the bridge removes every fifth overtone. All of it goes round in a circle, because the line will be repeated.
    /// </summary>
    private static void Pluck(float[] line, Biquad pick, Noise noise)
    {
        var shape = new float[line.Length];
        for (int i = 0; i < shape.Length; i++)
            shape[i] = 0.85f * (1f - 2f * i / shape.Length) + 0.5f * noise.Next();
        foreach (float value in shape)
            pick.Process(value);
        for (int i = 0; i < shape.Length; i++)
            shape[i] = pick.Process(shape[i]);
        int bridge = Math.Max(1, line.Length / 5);
        for (int i = 0; i < line.Length; i++)
            line[i] = shape[i] - 0.8f * shape[(i + line.Length - bridge) % line.Length];
        float rest = line.Average();
        for (int i = 0; i < line.Length; i++)
            line[i] -= rest;
    }

    /// <summary>Rhythm guitar: on short notes the palm stays on the strings.</summary>
    public static float[] Rhythm(in Tone tone) => (tone.Seconds < 0.2f ? Muted : Open)(tone);

    private static readonly Instrument Muted = String(0.32f, 2400f),
        Open = String(3.5f, 4400f);

    /// <summary>Solo guitar for a driven amplifier: picked, bent up to the note, and singing as long as it is held.</summary>
    public static float[] Solo(in Tone tone)
    {
        var output = Notes.Empty(tone, release: 0.12f);
        var noise = new Noise(tone.Seed);
        var strand = new Oscillator(0.4f);
        Biquad pickup = default,
            pick = Biquad.BandPass(2600f, 1f);
        float bend = tone.Seconds > 0.45f && noise.Unit() < 0.4f ? 0.075f : 0.012f; // some long notes come from more than a half-tone below
        for (int i = 0; i < output.Length; i++)
        {
            float t = (float)i / AudioFormat.SampleRate;
            float vibrato = 0.009f * Math.Clamp(t * 2.2f - 0.6f, 0f, 1f) * MathF.Sin(t * 35f);
            float hertz = tone.Hertz * (1f + vibrato - bend * MathF.Exp(-t * 26f));
            if ((i & 15) == 0)
                pickup.SetLowPass(900f + tone.Hertz + 3600f * tone.Velocity * MathF.Exp(-t * 5f), 0.8f);
            output[i] =
                (pickup.Process(strand.Saw(hertz)) * 0.4f + pick.Process(noise.Next()) * 0.5f * MathF.Exp(-t * 160f))
                * tone.Velocity
                * MathF.Min(1f, t / 0.002f)
                * MathF.Exp(-t * 0.7f);
        }
        return Notes.Release(output, tone);
    }
}
