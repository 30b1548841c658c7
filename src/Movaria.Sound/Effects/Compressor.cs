/*
 * Takes the louder channel of each frame, works out the reduction it calls for in dB, glides
 * towards that and turns both channels down alike, so the stereo image stays put. The reduction
 * carries over between calls, so one instance serves one stream.
 */
namespace Movaria.Sound.Effects;

/// <summary>Stereo-linked compressor with a soft knee.</summary>
public sealed class Compressor(float ratio = 3f, float attackSeconds = 0.008f, float releaseSeconds = 0.15f)
{
    private const float Knee = 6f;

    private readonly float _attack = Smoothing(attackSeconds);
    private readonly float _release = Smoothing(releaseSeconds);
    private float _reduction;

    public void Process(Span<float> stereo, float threshold)
    {
        float slope = 1f - 1f / ratio;
        for (int i = 0; i < stereo.Length; i += 2)
        {
            float peak = MathF.Max(MathF.Abs(stereo[i]), MathF.Abs(stereo[i + 1]));
            float over = (peak > 1e-5f ? 20f * MathF.Log10(peak) : -100f) - threshold;
            // The knee meets both straight parts: 3 dB over gives slope * 36 / 12, the same as
            // over * slope, and 3 dB under gives 0.
            float wanted =
                over <= -Knee / 2 ? 0f
                : over >= Knee / 2 ? over * slope
                : slope * (over + Knee / 2) * (over + Knee / 2) / (2 * Knee);
            _reduction += (wanted - _reduction) * (wanted > _reduction ? _attack : _release);
            float gain = MathF.Exp(-_reduction * 0.1151293f); // dB to gain
            stereo[i] *= gain;
            stereo[i + 1] *= gain;
        }
    }

    private static float Smoothing(float seconds) => 1f - MathF.Exp(-1f / (seconds * AudioFormat.SampleRate));
}
