using Movaria.Sound.Effects;

namespace Movaria.SoundTool;

public readonly record struct Mode(float Hertz, float Gain, float Seconds);

/// <summary>Building blocks of rendered sounds. Each returns a mono layer for a <see cref="StereoBuffer"/>.</summary>
public static class Layer
{
    /// <summary>Time to rise that no ear takes for a click.</summary>
    private const float Soft = 0.0008f;

    /// <summary>Something struck: every mode is a sine that dies away on its own (Seconds is the time to -60 dB).</summary>
    public static float[] Struck(params ReadOnlySpan<Mode> modes)
    {
        float longest = 0;
        foreach (var mode in modes)
            longest = MathF.Max(longest, mode.Seconds);
        var output = new float[(int)(longest * 1.1f * AudioFormat.SampleRate)];
        foreach (var mode in modes)
        {
            if (mode.Hertz < AudioFormat.SampleRate * 0.45f)
                Ring(output, mode);
        }
        return output;
    }

    /// <summary>Adds one dying sine. A two-step recursion costs a tenth of asking for sine and exponential each time.</summary>
    public static void Ring(Span<float> output, Mode mode)
    {
        double angle = Math.Tau * mode.Hertz / AudioFormat.SampleRate;
        double decay = Math.Exp(-6.9 / (mode.Seconds * AudioFormat.SampleRate));
        double turn = 2 * decay * Math.Cos(angle),
            fade = decay * decay;
        double before = 0,
            now = mode.Gain * decay * Math.Sin(angle);
        int last = Math.Min(output.Length, (int)(mode.Seconds * 1.3f * AudioFormat.SampleRate));
        for (int i = 1; i < last; i++)
        {
            output[i] += (float)now;
            (before, now) = (now, turn * now - fade * before);
        }
    }

    /// <summary>Filtered noise under an envelope of attack and exponential decay.</summary>
    public static float[] Burst(float hertz, float q, float attack, float seconds, uint seed = 1)
    {
        var noise = new Noise(seed);
        var filter = Biquad.BandPass(hertz, q);
        float fill = MathF.Sqrt(q) * 2f; // narrow bands would be quieter otherwise
        return Render(attack + seconds, t => filter.Process(noise.Next()) * fill * Envelope((float)t, attack, seconds));
    }

    /// <summary>A sine gliding from one pitch to another.</summary>
    public static float[] Glide(float fromHertz, float toHertz, float seconds, float attack = Soft, float glideSeconds = 0f)
    {
        if (glideSeconds <= 0f)
            glideSeconds = seconds;
        double phase = 0;
        return Render(attack + seconds, t =>
        {
            float part = MathF.Min(1f, (float)t / glideSeconds);
            phase += Math.Tau * fromHertz * MathF.Pow(toHertz / fromHertz, part) / AudioFormat.SampleRate;
            return (float)Math.Sin(phase) * Envelope((float)t, attack, seconds);
        });
    }

    /// <summary>One sine bending another: from soft bells to electric pianos.</summary>
    public static float[] Fm(float hertz, float ratio, float depth, float seconds, float depthSeconds, float attack = Soft)
    {
        double step = Math.Tau * hertz / AudioFormat.SampleRate;
        int i = 0;
        return Render(attack + seconds, t =>
        {
            double angle = step * i++;
            float bend = depth * MathF.Exp(-(float)t * 6.9f / depthSeconds);
            return (float)Math.Sin(angle + bend * Math.Sin(angle * ratio)) * Envelope((float)t, attack, seconds);
        });
    }

    public static float[] Render(double seconds, Func<double, float> sample)
    {
        var output = new float[(int)(seconds * AudioFormat.SampleRate)];
        for (int i = 0; i < output.Length; i++)
            output[i] = sample((double)i / AudioFormat.SampleRate);
        return output;
    }

    /// <summary>Rises in a straight line, then falls by 60 dB and touches zero at the end.</summary>
    public static float Envelope(float t, float attack, float seconds)
    {
        if (t < attack)
            return t / attack;
        float passed = (t - attack) / seconds;
        return MathF.Exp(-6.9f * passed) * Math.Clamp((1f - passed) * 8f, 0f, 1f);
    }
}
