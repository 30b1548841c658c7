/*
 * Measures the loudness of a whole stereo buffer as one number. AddPower filters one channel and
 * adds its squared samples to hops, an array both channels share, and Measure averages those
 * tenth-second sums over overlapping blocks and drops the quiet blocks.
 */
namespace Movaria.SoundTool.Music;

/// <summary>Integrated loudness in LUFS after ITU-R BS.1770: how loud people find it, not how high the peaks are.</summary>
public static class Loudness
{
    private const int HopFrames = AudioFormat.SampleRate / 10;
    private const int HopsPerBlock = 4;

    public static float Measure(StereoBuffer sound)
    {
        var hops = new double[sound.Frames / HopFrames];
        AddPower(sound.Left, hops);
        AddPower(sound.Right, hops);
        var loud = new List<double>();
        for (int i = 0; i + HopsPerBlock <= hops.Length; i++)
        {
            // Each block starts one hop after the last, so neighbours share three hops. The
            // divisor counts the frames of one channel, so left and right add up.
            double power = (hops[i] + hops[i + 1] + hops[i + 2] + hops[i + 3]) / (HopsPerBlock * HopFrames);
            if (Lufs(power) > -70)
                loud.Add(power);
        }
        if (loud.Count == 0)
            return -70f;
        // The loudest block is never below the average, so it passes this gate and leaves
        // something to average.
        double gate = Lufs(loud.Average()) - 10; // pauses do not count
        return (float)Lufs(loud.Where(power => Lufs(power) > gate).Average());
    }

    /// <summary>
    /// The tiny addend keeps silence finite, at about -120.7.
    /// </summary>
    private static double Lufs(double power) => -0.691 + 10 * Math.Log10(power + 1e-12);

    /// <summary>The standard's filter for 48 kHz: the head's lift above 2 kHz, then less bass.</summary>
    private static void AddPower(float[] samples, double[] hops)
    {
        double a1 = 0,
            a2 = 0,
            b1 = 0,
            b2 = 0;
        for (int hop = 0; hop < hops.Length; hop++)
        {
            double sum = 0;
            foreach (float sample in samples.AsSpan(hop * HopFrames, HopFrames))
            {
                double x = sample + 1.69065929318241 * a1 - 0.73248077421585 * a2;
                double y = 1.53512485958697 * x - 2.69169618940638 * a1 + 1.19839281085285 * a2 + 1.99004745483398 * b1 - 0.99007225036621 * b2;
                double weighted = y - 2 * b1 + b2;
                sum += weighted * weighted;
                (a2, a1, b2, b1) = (a1, x, b1, y);
            }
            hops[hop] += sum;
        }
    }
}
