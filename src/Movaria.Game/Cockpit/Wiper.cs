namespace Movaria.Game.Cockpit;

/// <summary>The swing of the wiper arms. The switch sets only its speed, so the arms never jump.</summary>
public sealed class Wiper
{
    private const float FirstStepDuration = 1,
        SecondStepDuration = 0.5f;

    /// <summary>0 at rest, 1 at the top, 2 at rest again.</summary>
    private float _phase;
    private float _duration = FirstStepDuration;

    public float MaxRotationAngle { get; init; } = 70;

    /// <summary>Degrees from rest. The crank that drives the arms slows them at both ends.</summary>
    public float Angle => MaxRotationAngle * (1 - MathF.Cos(_phase * MathF.PI)) / 2;

    /// <param name="step">0 stopped, 1 normal, 2 fast.</param>
    /// <returns>Whether a sweep has begun, up or down.</returns>
    public bool Advance(int step, float delta)
    {
        float before = _phase;
        if (step == 0)
        {
            _phase = MathF.Max(0, MathF.Min(_phase, 2 - _phase) - delta / _duration);
            return false;
        }

        _duration = step == 1 ? FirstStepDuration : SecondStepDuration;
        _phase = (_phase + delta / _duration) % 2;
        return (int)_phase != (int)before || (before == 0 && _phase > 0);
    }
}
