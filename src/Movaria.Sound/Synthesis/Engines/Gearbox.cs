using Movaria.Sound.Effects;

namespace Movaria.Sound.Synthesis.Engines;

/// <summary>Teeth singing under load, and the knock through the drivetrain when a gear goes in.</summary>
internal sealed class Gearbox(uint seed)
{
    /// <summary>Tooth contacts per turn of the engine, reverse first. Reverse has straight teeth: everybody knows its howl.</summary>
    private static readonly float[] Teeth = [9.3f, 0f, 6.1f, 9.7f, 13.1f, 16.9f, 20.3f, 23.9f, 27.1f];

    private Noise _noise = new(seed);
    private Biquad _floor = Biquad.BandPass(75f, 1.2f);
    private int _gear;
    private float _phase,
        _step,
        _level;
    private float _knock;

    public void Follow(int gear, float rpm, float load)
    {
        if (gear != _gear && gear != 0)
            _knock = 0.35f + 0.65f * load;
        _gear = gear;
        _step = rpm / 60f * Teeth[Math.Clamp(gear + 1, 0, Teeth.Length - 1)] / AudioFormat.SampleRate;
        float loudness = gear < 0 ? 0.05f : 0.016f;
        _level += ((gear == 0 ? 0f : loudness * (0.3f + 0.7f * load)) - _level) * 0.02f;
    }

    public float Next()
    {
        _phase += _step;
        _phase -= (int)_phase;
        _knock = Dying.Fall(_knock, 0.9988f);
        float tooth = MathF.Sin(MathF.Tau * _phase);
        return (tooth + 0.4f * tooth * tooth * tooth) * _level + _floor.Process(_noise.Next() * _knock) * 1.2f;
    }
}
