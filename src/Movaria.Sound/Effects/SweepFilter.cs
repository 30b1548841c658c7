using System.Runtime.InteropServices;

namespace Movaria.Sound.Effects;

/// <summary>Stereo low-pass whose cutoff glides, so that menus can muffle the game without zipper noise. Open, it costs nothing.</summary>
/// <remarks>Of the state-variable kind: unlike a <see cref="Biquad"/> it doesn't jump when its cutoff moves.</remarks>
public sealed class SweepFilter
{
    public const float OpenLowPass = 20000f;

    private const int StepFloats = 2 * 16;
    private const float Damping = 1.4142f;

    private float _cutoff = OpenLowPass;
    private Vector2 _band,
        _low;

    // It starts from rest, so it is faded in over one block.
    private float _share;

    public void Process(Span<float> stereo, float cutoff)
    {
        // A cutoff that moves does so in small steps: a large one is heard as a click.
        for (; stereo.Length > StepFloats && _cutoff != cutoff; stereo = stereo[StepFloats..])
            Step(stereo[..StepFloats], cutoff);
        Step(stereo, cutoff);
    }

    private void Step(Span<float> stereo, float target)
    {
        // A share of the remaining way, in octaves, per step: about 20 ms to settle.
        _cutoff = MathF.Abs(_cutoff - target) > 0.01f * target ? _cutoff * MathF.Pow(target / _cutoff, 0.018f) : target;
        bool isEngaged = _cutoff < OpenLowPass * 0.95f;
        if (_share == 0f && !isEngaged)
            return;

        var frames = MemoryMarshal.Cast<float, Vector2>(stereo);
        var (bandState, lowState) = _share == 0f ? (Vector2.Zero, frames[0]) : (_band, _low);
        float tuning = MathF.Tan(MathF.PI * _cutoff / AudioFormat.SampleRate);
        float scale = 1 / (1 + tuning * (tuning + Damping));
        float step = (isEngaged ? 1f : -1f) / AudioFormat.BlockFrames;
        foreach (ref var frame in frames)
        {
            var band = scale * (bandState + tuning * (frame - lowState));
            var low = lowState + tuning * band;
            (bandState, lowState) = (2 * band - bandState, 2 * low - lowState);
            _share = Math.Clamp(_share + step, 0f, 1f);
            frame += (low - frame) * _share;
        }

        // What has died away would go on as denormal numbers, which are slow.
        (_band, _low) = bandState.LengthSquared() + lowState.LengthSquared() < 1e-20f ? default : (bandState, lowState);
    }
}
