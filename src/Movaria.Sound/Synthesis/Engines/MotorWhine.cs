namespace Movaria.Sound.Synthesis.Engines;

/// <summary>An electric motor: its poles sing as it turns, louder under load, above a quiet hum of the inverter.</summary>
internal sealed class MotorWhine(float amount)
{
    /// <summary>Tones for each turn of the motor.</summary>
    private const float Poles = 8;

    private float _phase,
        _step,
        _hum,
        _level;

    public void Follow(float rpm, float revs, float load)
    {
        _step = rpm / 60f * Poles / AudioFormat.SampleRate;
        float target = 0.03f + revs * (0.05f + 0.14f * load);
        _level += (target - _level) * 0.02f;
    }

    public float Next()
    {
        if (amount <= 0f)
            return 0f;
        _phase += _step;
        _phase -= (int)_phase;
        _hum += 210f / AudioFormat.SampleRate;
        _hum -= (int)_hum;
        float turn = MathF.Tau * _phase;
        float song = MathF.Sin(turn) + 0.5f * MathF.Sin(2f * turn) + 0.22f * MathF.Sin(3f * turn);
        return amount * (song * _level + 0.035f * MathF.Sin(MathF.Tau * _hum));
    }
}
