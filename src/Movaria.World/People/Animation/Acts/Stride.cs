using Movaria.People.Animation.Clips;
using Movaria.People.Animation.Rig;

namespace Movaria.People.Animation.Acts;

/// <summary>
/// Steps for any speed, mixed out of the gaits on both sides of it. All share one phase, and it runs as fast as the
/// ground does, so that feet stay where they are set down.
/// </summary>
public sealed class Stride(Repertoire acts)
{
    private readonly Clip[] _gaits = acts.Gaits;
    private float _phase,
        _speed;

    public void Advance(float speed, float seconds)
    {
        // Legs take a moment to follow.
        _speed = float.Lerp(_speed, speed, 1 - MathF.Exp(-12 * seconds));
        var (slower, faster, share) = Mix();
        var step = float.Lerp(StepOf(slower), StepOf(faster), share);
        // Below a walk the steps get shorter, not slower.
        _phase += seconds * MathF.Max(_speed, _gaits[0].Speed * MathF.Min(1, _speed * 6)) / step;
        _phase -= MathF.Floor(_phase);
        if (_speed < .02f)
            _phase = 0;
    }

    /// <summary>Lays the steps over a figure that stands.</summary>
    public void Sample(RigPose into)
    {
        var presence = Math.Clamp(_speed / _gaits[0].Speed, 0, 1);
        if (presence < .01f)
            return;
        var (slower, faster, share) = Mix();
        slower.Sample(_phase * slower.Length, into, presence);
        if (share > .001f)
            faster.Sample(_phase * faster.Length, into, share);
    }

    private static float StepOf(Clip gait) => gait.Speed * gait.Length;

    private (Clip Slower, Clip Faster, float Share) Mix()
    {
        var i = 0;
        while (i < _gaits.Length - 2 && _speed > _gaits[i + 1].Speed)
            i++;
        return (_gaits[i], _gaits[i + 1], Math.Clamp((_speed - _gaits[i].Speed) / (_gaits[i + 1].Speed - _gaits[i].Speed), 0, 1));
    }
}
