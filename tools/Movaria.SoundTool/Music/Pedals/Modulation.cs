/*
 * Builds effects as delegates that change a stereo buffer in place. Most public methods only
 * choose settings and leave the work to Wander, which delays a channel by a moving amount, Swing,
 * which moves the volume, or Notches, which mixes in a phase-shifted copy; Wah has a loop of its
 * own. Then joins two effects into one. Delay lines and filter states are created anew in each
 * run, so nothing carries over from one buffer to the next.
 */
using Movaria.Sound.Effects;

namespace Movaria.SoundTool.Music.Pedals;

/// <summary>Effects that move: they keep long notes alive and spread an instrument between the speakers.</summary>
public static class Modulation
{
    /// <summary>Two copies that wander in pitch, one for each side.</summary>
    public static Action<StereoBuffer> Chorus(float hertz = 0.7f, float depthMilliseconds = 2.2f, float wet = 0.6f) =>
        sound =>
        {
            Wander(sound.Left, hertz, depthMilliseconds, 0f, wet);
            // 2.1 radians is about a third of a turn, so the two sides do not bend in step.
            Wander(sound.Right, hertz, depthMilliseconds, 2.1f, wet);
        };

    /// <summary>The horn of an organ speaker: louder, brighter and higher whenever it turns towards the ear.</summary>
    public static Action<StereoBuffer> Rotary(bool fast) =>
        sound =>
        {
            float rate = fast ? 6.6f : 0.75f;
            sound.Process(block =>
            {
                for (int i = 0; i < block.Length; i++)
                    block[i] = MathF.Tanh(block[i] * 1.3f) * 0.8f;
            });
            // Pitch bends by rate times depth, so the fast horn needs less depth: it bends by
            // about 0.9 percent, the slow one by 0.24.
            Wander(sound.Left, rate, fast ? 0.22f : 0.5f, 0f, 1f);
            Wander(sound.Right, rate, fast ? 0.22f : 0.5f, 1.9f, 1f);
            // Rate and offset match the delays above, so each side is quietest when its delay is
            // longest.
            Swing(sound, rate, 0.24f, 1.9f);
        };

    /// <summary>Volume that goes up and down; with an offset of half a turn it wanders from side to side.</summary>
    public static Action<StereoBuffer> Tremolo(float hertz, float depth, bool sideToSide = false) =>
        sound => Swing(sound, hertz, depth, sideToSide ? MathF.PI : 0f);

    /// <summary>Notches that slide through the sound, as on every soul record with an electric piano.</summary>
    public static Action<StereoBuffer> Phaser(float hertz = 0.35f, float wet = 0.5f) =>
        sound =>
        {
            Notches(sound.Left, hertz, 0f, wet);
            Notches(sound.Right, hertz, 0.7f, wet);
        };

    /// <summary>A foot on the pedal: every loud stroke opens the filter.</summary>
    public static Action<StereoBuffer> Wah(float lowest = 420f, float range = 1900f) =>
        sound =>
        {
            sound.Normalise(0f);
            Biquad left = default,
                right = default;
            float strength = 0f;
            for (int i = 0; i < sound.Frames; i++)
            {
                float size = MathF.Abs(sound.Left[i]) + MathF.Abs(sound.Right[i]);
                // Rises within some 250 samples and falls over some 6250, so the filter opens at
                // the stroke and closes slowly.
                strength += (size - strength) * (size > strength ? 0.004f : 0.00016f);
                // New coefficients every 32 samples save work; the first sample is included, so
                // the filters are set before they are used.
                if ((i & 31) == 0)
                {
                    // The filter is fully open from a strength of 0.625 upwards.
                    float hertz = lowest + range * MathF.Min(1f, strength * 1.6f);
                    left.SetBandPass(hertz, 1.9f);
                    right.SetBandPass(hertz, 1.9f);
                }
                sound.Left[i] = sound.Left[i] * 0.25f + left.Process(sound.Left[i]);
                sound.Right[i] = sound.Right[i] * 0.25f + right.Process(sound.Right[i]);
            }
        };

    /// <summary>An old cassette: soft highs and a pitch that is never quite still.</summary>
    public static Action<StereoBuffer> Cassette(float brightness = 5200f) =>
        sound =>
        {
            // The phases lie close together, so both sides drift almost as one, unlike in Chorus.
            Wander(sound.Left, 0.55f, 1.1f, 0f, 1f);
            Wander(sound.Right, 0.55f, 1.1f, 0.2f, 1f);
            sound
                .Filter(Biquad.LowPass(brightness))
                .Process(block =>
                {
                    for (int i = 0; i < block.Length; i++)
                        block[i] = MathF.Tanh(block[i] * 1.4f) * 0.8f;
                });
        };

    /// <summary>
    /// Both work on the same buffer, so order counts: a.Then(b).Then(c) runs a, b, c.
    /// </summary>
    public static Action<StereoBuffer> Then(this Action<StereoBuffer> first, Action<StereoBuffer> second) =>
        sound =>
        {
            first(sound);
            second(sound);
        };

    private static void Wander(float[] samples, float hertz, float depthMilliseconds, float phase, float wet)
    {
        float depth = depthMilliseconds * AudioFormat.SampleRate / 1000f,
            centre = depth + 4f;
        // The delay swings between 4 samples and twice the depth plus 4, and interpolation reads
        // one sample further back. With a depth of 10 that is 25 at most, in a line of 36.
        var line = new float[(int)(centre * 2f) + 8];
        int at = 0;
        for (int i = 0; i < samples.Length; i++)
        {
            line[at] = samples[i];
            float delay = centre + depth * MathF.Sin(phase + MathF.Tau * hertz * i / AudioFormat.SampleRate);
            int whole = (int)delay;
            float part = delay - whole;
            float a = line[(at - whole + line.Length) % line.Length],
                b = line[(at - whole - 1 + line.Length) % line.Length];
            // From a wet of 1 only the moving copy remains, so pitch itself wavers. Below that the
            // dry sound stays: 0.6 gives 0.7 dry plus 0.6 copy.
            samples[i] = samples[i] * (1f - wet * 0.5f) * (wet >= 1f ? 0f : 1f) + (a + (b - a) * part) * (wet >= 1f ? 1f : wet);
            if (++at == line.Length)
                at = 0;
        }
    }

    /// <summary>
    /// Only ever turns down: a depth of 0.24 moves the gain between 1 and 0.76.
    /// </summary>
    private static void Swing(StereoBuffer sound, float hertz, float depth, float offset)
    {
        for (int i = 0; i < sound.Frames; i++)
        {
            float angle = MathF.Tau * hertz * i / AudioFormat.SampleRate;
            sound.Left[i] *= 1f - depth * (0.5f + 0.5f * MathF.Sin(angle));
            sound.Right[i] *= 1f - depth * (0.5f + 0.5f * MathF.Sin(angle + offset));
        }
    }

    private static void Notches(float[] samples, float hertz, float phase, float wet)
    {
        Span<float> memory = stackalloc float[4];
        float coefficient = 0f;
        for (int i = 0; i < samples.Length; i++)
        {
            if ((i & 31) == 0)
            {
                // The exponent runs from 0 to 1, so the centre glides evenly in pitch from 350 to
                // 2450 Hz, with 926 Hz halfway.
                float centre = 350f * MathF.Pow(7f, 0.5f + 0.5f * MathF.Sin(phase + MathF.Tau * hertz * i / AudioFormat.SampleRate));
                float tangent = MathF.Tan(MathF.PI * centre / AudioFormat.SampleRate);
                // Each stage turns the phase by 90 degrees at the centre and leaves the level
                // alone. Notches appear where the four add up to half a turn or one and a half,
                // below and above the centre.
                coefficient = (tangent - 1f) / (tangent + 1f);
            }
            float x = samples[i];
            for (int n = 0; n < 4; n++) // all-pass: y = c·x + z, z = x - c·y
            {
                float y = coefficient * x + memory[n];
                memory[n] = x - coefficient * y;
                x = y;
            }
            // At a wet of 0.5 the gain lies between 0.4 in a notch and 1.2 where both are in
            // phase.
            samples[i] = (samples[i] + x * wet) / (1f + wet * 0.5f);
        }
    }
}
