using Movaria.Sound.Effects;

namespace Movaria.SoundTool.Music;

/// <summary>The last step: balance, glue, a little warmth and an even loudness.</summary>
internal static class Mastering
{
    private const float Ceiling = 0.81f; // leaves room for what lossy compression adds

    public static StereoBuffer Master(StereoBuffer mix, float loudness, Tonality tonality, bool loops)
    {
        mix.Filter(Biquad.HighPass(28f));
        tonality.Correct(mix);
        Widen(mix);
        mix.Gain(loudness - Loudness.Measure(mix));
        Ride(mix, loudness, loops);
        Run(mix, loops, new Compressor(ratio: 1.8f, attackSeconds: 0.03f, releaseSeconds: 0.22f), (compressor, block) =>
            compressor.Process(block, -12f)
        );
        mix.Gain(loudness - Loudness.Measure(mix));
        Saturate(mix);

        // Limiting costs a little loudness, so the second round corrects what the first one missed.
        for (int round = 0; round < 2; round++)
        {
            mix.Gain(loudness - Loudness.Measure(mix));
            Run(mix, loops, new Limiter(Ceiling), (limiter, block) => limiter.Process(block));
        }
        return mix;
    }

    /// <summary>
    /// Brings the difference between the sides to about a tenth of the power: open on headphones, safe in mono.
    /// Lows stay in the middle; from one side only they are weak in a car.
    /// </summary>
    private static void Widen(StereoBuffer mix)
    {
        var side = Biquad.HighPass(130f);
        var difference = new float[mix.Frames];
        double middlePower = 1e-9,
            sidePower = 1e-9;
        for (int i = 0; i < mix.Frames; i++)
        {
            difference[i] = side.Process((mix.Left[i] - mix.Right[i]) * 0.5f);
            sidePower += difference[i] * difference[i];
            middlePower += 0.25f * (mix.Left[i] + mix.Right[i]) * (mix.Left[i] + mix.Right[i]);
        }
        float gain = Math.Clamp(MathF.Sqrt((float)(0.11 * middlePower / sidePower)), 0.8f, 1.45f);
        for (int i = 0; i < mix.Frames; i++)
        {
            float middle = (mix.Left[i] + mix.Right[i]) * 0.5f;
            (mix.Left[i], mix.Right[i]) = (middle + difference[i] * gain, middle - difference[i] * gain);
        }
    }

    /// <summary>A hand on the fader: quiet parts come halfway up, because a car drives on while the song whispers.</summary>
    private static void Ride(StereoBuffer mix, float loudness, bool loops)
    {
        const int hop = AudioFormat.SampleRate / 4,
            reach = 6;
        var power = new double[mix.Frames / hop + 1];
        Biquad left = Biquad.HighPass(120f),
            right = left;
        for (int i = 0; i < mix.Frames; i++)
        {
            float l = left.Process(mix.Left[i]),
                r = right.Process(mix.Right[i]);
            power[i / hop] += (l * l + r * r) / hop;
        }
        var lifts = new float[power.Length + 1];
        for (int i = 0; i < lifts.Length; i++)
        {
            double sum = 1e-9;
            for (int n = -reach; n <= reach; n++)
                sum += power[loops ? (i + n + power.Length) % power.Length : Math.Clamp(i + n, 0, power.Length - 1)] / (2 * reach + 1);
            lifts[i] = Math.Clamp((loudness - 2.5f - 10f * MathF.Log10((float)sum)) * 0.5f, 0f, 4.5f);
        }
        for (int i = 0; i < mix.Frames; i++)
        {
            float part = (float)(i % hop) / hop;
            float gain = Decibels.ToGain(lifts[i / hop] * (1f - part) + lifts[i / hop + 1] * part);
            mix.Left[i] *= gain;
            mix.Right[i] *= gain;
        }
    }

    /// <summary>Rounds the highest peaks as tape does, so that the limiter has little left to do.</summary>
    private static void Saturate(StereoBuffer mix)
    {
        static float Round(float x)
        {
            const float knee = 0.5f,
                room = 0.62f;
            float size = MathF.Abs(x);
            return size <= knee ? x : MathF.CopySign(knee + room * MathF.Tanh((size - knee) / room), x);
        }
        for (int i = 0; i < mix.Frames; i++)
            (mix.Left[i], mix.Right[i]) = (Round(mix.Left[i]), Round(mix.Right[i]));
    }

    /// <summary>A loop runs through the effect twice, so that it enters its start in the state it leaves its end.</summary>
    private static void Run<T>(StereoBuffer mix, bool loops, T effect, Action<T, float[]> process) =>
        mix.Process(block =>
        {
            if (loops)
                process(effect, (float[])block.Clone());
            process(effect, block);
        });
}
