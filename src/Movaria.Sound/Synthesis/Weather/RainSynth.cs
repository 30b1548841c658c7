/*
 * Computes rain live, in steps of 128 frames. RenderStep eases towards the wanted Amount, strikes
 * random drops on each side and lets them die away. The drops' levels shape noise that rings
 * through the panel and tick filters, over a steady rush.
 */
using Movaria.Sound.Effects;
using Movaria.Sound.Sources;

namespace Movaria.Sound.Synthesis.Weather;

/// <summary>Rain as heard from inside: single drops drum on the roof over the rush outside.</summary>
public sealed class RainSynth() : LiveSound(StepFrames)
{
    private const int StepFrames = 128;
    /// <summary>
    /// Factor per sample that brings a drop down to 1/e in 1.1 ms at any sample rate.
    /// </summary>
    private static readonly float DropDecay = MathF.Exp(-1f / (0.0011f * AudioFormat.SampleRate));

    /// <summary>
    /// Noise is a struct that changes itself: made readonly, it would repeat the same number
    /// forever.
    /// </summary>
    private Noise _noise = new(seed: 11);
    private Biquad _rushLeft = Biquad.BandPass(3200f, 0.4f),
        _rushRight = Biquad.BandPass(3400f, 0.4f);
    private Biquad _panelLeft = Biquad.BandPass(430f, 2.2f),
        _panelRight = Biquad.BandPass(560f, 2.2f);
    private Biquad _tickLeft = Biquad.BandPass(2700f, 0.8f),
        _tickRight = Biquad.BandPass(3300f, 0.8f);
    private float _left,
        _right;
    private float _amount,
        _amountTarget;

    public override int Channels => 2;

    /// <summary>0 dry to 1 downpour.</summary>
    public float Amount
    {
        get => Volatile.Read(ref _amountTarget);
        set => Volatile.Write(ref _amountTarget, value);
    }

    protected override void RenderStep(Span<float> output)
    {
        _amount += (Amount - _amount) * 0.01f;
        // Drops per second on each side, divided into a chance per sample. Amount 1 gives 432, 0.5
        // gives 117; below 0.125 the last factor fades them to none, so dry is silent.
        float chance = (12f + 420f * _amount * _amount) * MathF.Min(1f, _amount * 8f) / AudioFormat.SampleRate;
        float rush = _amount * _amount * 0.06f;
        const float roof = 0.9f;
        for (int i = 0; i < output.Length; i += 2)
        {
            // Few big drops, many small ones.
            if (_noise.Unit() < chance)
                _left += MathF.Pow(_noise.Unit(), 3f) * 1.5f + 0.08f;
            if (_noise.Unit() < chance)
                _right += MathF.Pow(_noise.Unit(), 3f) * 1.5f + 0.08f;
            _left = Dying.Fall(_left, DropDecay);
            _right = Dying.Fall(_right, DropDecay);
            float white = _noise.Next(),
                other = _noise.Next();
            float left = _left * white,
                right = _right * other;
            output[i] = _rushLeft.Process(white) * rush + (_panelLeft.Process(left) * 2.2f + _tickLeft.Process(left) * 0.4f) * roof;
            output[i + 1] = _rushRight.Process(other) * rush + (_panelRight.Process(right) * 2.2f + _tickRight.Process(right) * 0.4f) * roof;
        }
    }
}
