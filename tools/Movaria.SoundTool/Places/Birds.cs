/*
 * Builds a 24-second bird chorus out of short gliding tones. Chorus scatters three kinds of song
 * over one buffer, and Call supplies the waveform of each chirp. All random values come from one
 * Noise in a fixed order, so an extra draw changes everything after it.
 */
namespace Movaria.SoundTool.Places;

internal static class Birds
{
    /// <summary>Tits, a blackbird and sparrows; every seed is another morning.</summary>
    public static StereoBuffer Chorus(uint seed = 101)
    {
        const double seconds = 24;
        // The 3 extra seconds hold late calls and the ring of the room until FoldTail brings the
        // length to 24.
        var sound = new StereoBuffer(seconds + 3);
        var noise = new Noise(seed);
        void Chirp(double at, float from, float to, float length, float gain, float pan) =>
            sound.Add(Layer.Render(length, Call(from, to, length)), at, gain, pan);

        for (double at = 0.5; at < seconds - 3; at += 4.2 + noise.Unit() * 2) // great tit: two notes, over and over
        {
            // Drawn once per phrase, so that one bird stays in one place.
            float pan = noise.Next() * 0.8f,
                gain = noise.Between(0.25f, 0.6f);
            for (int i = 0; i < 4; i++)
            {
                Chirp(at + i * 0.31, 5100, 4950, 0.1f, gain, pan);
                Chirp(at + i * 0.31 + 0.14, 3750, 3650, 0.12f, gain, pan);
            }
        }
        for (double at = 2.2; at < seconds - 3; at += 5.5 + noise.Unit() * 3) // blackbird: slow flute phrases
        {
            float pan = noise.Next() * 0.7f,
                gain = noise.Between(0.3f, 0.7f);
            double t = at;
            for (int i = 0; i < 6; i++)
            {
                float hertz = noise.Between(1900f, 3100f),
                    length = noise.Between(0.12f, 0.3f);
                Chirp(t, hertz, hertz * noise.Between(0.8f, 1.25f), length, gain, pan);
                t += length + noise.Between(0.02f, 0.1f);
            }
        }
        for (int i = 0; i < 34; i++) // sparrows
        {
            float hertz = noise.Between(3800f, 6200f);
            Chirp(
                noise.Unit() * (seconds - 1),
                hertz,
                hertz * noise.Between(0.7f, 1.3f),
                noise.Between(0.04f, 0.09f),
                noise.Between(0.05f, 0.2f),
                noise.Next()
            );
        }
        return sound.Room(1.6f, 0.3f, 0.35f, 1.2f).FoldTail(seconds).Normalise(-15f);
    }

    /// <summary>
    /// Each returned function keeps its own phase, so it serves one chirp and must be called once
    /// per sample, in order.
    /// </summary>
    public static Func<double, float> Call(float from, float to, float length)
    {
        double phase = 0;
        return t =>
        {
            // Must stay below 1: past the end the sine turns negative, and Pow with exponent 0.8
            // gives NaN.
            float part = (float)t / length;
            float hertz = from + (to - from) * part + 60f * MathF.Sin((float)t * 190f);
            // Summing the phase keeps the wave unbroken while the pitch glides and wobbles by 60
            // Hz.
            phase += Math.Tau * hertz / AudioFormat.SampleRate;
            float envelope = MathF.Pow(MathF.Sin(MathF.PI * part), 0.8f);
            return (float)(Math.Sin(phase) + 0.08 * Math.Sin(2 * phase)) * envelope;
        };
    }
}
