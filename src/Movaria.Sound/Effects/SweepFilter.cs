using System.Runtime.InteropServices;

namespace Movaria.Sound.Effects;

/// <summary>Stereo low-pass and high-pass whose cutoffs glide, so that menus can muffle the game without zipper noise.</summary>
public sealed class SweepFilter
{
    public const float OpenLowPass = 20000f;
    public const float OpenHighPass = 10f;

    private const int StepFloats = 2 * 16;

    private Side _low,
        _high;
    private float _lowPass = OpenLowPass;
    private float _highPass = OpenHighPass;

    public void Process(Span<float> stereo, float lowPass, float highPass)
    {
        // A cutoff that moves does so in small steps: a large one is heard as a click.
        for (; stereo.Length > StepFloats && (_lowPass != lowPass || _highPass != highPass); stereo = stereo[StepFloats..])
            Step(stereo[..StepFloats], lowPass, highPass);
        Step(stereo, lowPass, highPass);
    }

    private void Step(Span<float> stereo, float lowPass, float highPass)
    {
        Glide(ref _lowPass, lowPass);
        Glide(ref _highPass, highPass);
        _low.Process(stereo, _lowPass, keepsLows: true, engaged: _lowPass < OpenLowPass * 0.95f);
        _high.Process(stereo, _highPass, keepsLows: false, engaged: _highPass > OpenHighPass * 1.05f);
    }

    // A share of the remaining way, in octaves, per step: about 20 ms to settle.
    private static void Glide(ref float current, float target)
    {
        if (MathF.Abs(current - target) > 0.01f * target)
            current *= MathF.Pow(target / current, 0.018f);
        else
            current = target;
    }

    /// <summary>
    /// A filter that costs nothing while it is open, and fades in over one block because it starts from rest. Of the
    /// state-variable kind: unlike a <see cref="Biquad"/> it doesn't jump when its cutoff moves.
    /// </summary>
    private struct Side
    {
        private const float Damping = 1.4142f;

        private Vector2 _band,
            _low;
        private float _share;

        public void Process(Span<float> stereo, float hertz, bool keepsLows, bool engaged)
        {
            if (_share == 0f && !engaged)
                return;

            var frames = MemoryMarshal.Cast<float, Vector2>(stereo);
            var (bandState, lowState) = _share == 0f ? (Vector2.Zero, frames[0]) : (_band, _low);
            float tuning = MathF.Tan(MathF.PI * hertz / AudioFormat.SampleRate);
            float scale = 1 / (1 + tuning * (tuning + Damping));
            float step = (engaged ? 1f : -1f) / AudioFormat.BlockFrames;
            foreach (ref var frame in frames)
            {
                var band = scale * (bandState + tuning * (frame - lowState));
                var low = lowState + tuning * band;
                (bandState, lowState) = (2 * band - bandState, 2 * low - lowState);
                _share = Math.Clamp(_share + step, 0f, 1f);
                frame += ((keepsLows ? low : frame - Damping * band - low) - frame) * _share;
            }

            // What has died away would go on as denormal numbers, which are slow.
            (_band, _low) = bandState.LengthSquared() + lowState.LengthSquared() < 1e-20f ? default : (bandState, lowState);
        }
    }
}
