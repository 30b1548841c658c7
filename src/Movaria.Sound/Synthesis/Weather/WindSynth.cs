/*
 * Computes wind noise live from the car's speed. Each step eases speed and gust, retunes the
 * filters and sets a target level; each sample then filters separate left and right noise and
 * glides towards that level.
 */
using Movaria.Sound.Effects;
using Movaria.Sound.Sources;

namespace Movaria.Sound.Synthesis.Weather;

/// <summary>Air around the car, growing with speed.</summary>
public sealed class WindSynth() : LiveSound(StepFrames)
{
    private const int StepFrames = 128;

    private Noise _leftNoise = new(seed: 9);
    private Noise _rightNoise = new(seed: 10);
    /// <summary>
    /// Not tuned here: RenderStep must set them before the first Process.
    /// </summary>
    private Biquad _leftLow,
        _rightLow,
        _leftWhistle,
        _rightWhistle;
    private float _speed,
        _speedTarget;
    private float _gust,
        _gustTarget;
    private float _level;

    public override int Channels => 2;

    /// <summary>Metres per second.</summary>
    public float Speed
    {
        get => Volatile.Read(ref _speedTarget);
        set => Volatile.Write(ref _speedTarget, value);
    }

    protected override void RenderStep(Span<float> output)
    {
        _speed += (Speed - _speed) * 0.02f;
        // Happens about once in 167 steps; the gust then drifts slowly to its new strength.
        if (_leftNoise.Unit() < 0.006f)
            _gustTarget = _leftNoise.Unit();
        _gust += (_gustTarget - _gust) * 0.004f;
        // At 40 m/s pace is 1, which gives a strength of 0.85 to 1.15 and 1120 Hz. Pitch stops
        // rising at 80 m/s.
        float pace = _speed / 40f;
        float strength = pace * pace * (0.85f + 0.3f * _gust);
        float hertz = 220f + 900f * MathF.Min(pace, 2f);
        _leftLow.SetLowPass(hertz, 0.6f);
        _rightLow.SetLowPass(hertz * 1.06f, 0.6f);
        _leftWhistle.SetBandPass(hertz * 2.3f, 5f);
        _rightWhistle.SetBandPass(hertz * 2.5f, 5f);
        float target = MathF.Min(strength, 1.6f) * 0.55f;

        for (int i = 0; i < output.Length; i += 2)
        {
            // Moves per sample, because a jump between steps would click.
            _level += (target - _level) * 0.0005f;
            float left = _leftNoise.Next(),
                right = _rightNoise.Next();
            output[i] = (_leftLow.Process(left) - 0.35f * _leftWhistle.Process(left)) * _level;
            output[i + 1] = (_rightLow.Process(right) - 0.35f * _rightWhistle.Process(right)) * _level;
        }
    }
}
