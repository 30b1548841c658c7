using Movaria.People.Animation.Rig;
using Movaria.Rendering;

namespace Movaria.People.Animation.Clips;

/// <summary>Plays one person's movements, and blends from each into the next. The game moves the person; clips never do.</summary>
/// <param name="time">Where the first one begins, so that a crowd doesn't move as one.</param>
public sealed class ClipPlayer(ClipLibrary clips, float time = 0)
{
    private const float BlendSeconds = .3f;

    private (Clip Clip, float Time) _now = (clips[Movement.Idle], time),
        _before = (clips[Movement.Idle], time);
    private float _blend = 1;

    /// <param name="speed">Over the ground in m/s, divided by the scale that the body is drawn at: gaits keep step with it.</param>
    public void Advance(Movement movement, float seconds, float speed)
    {
        if (clips[movement] is var clip && clip != _now.Clip)
            (_before, _now, _blend) = (_now, (clip, clip.Loops ? _now.Time : 0), 0);

        _now.Time += seconds * RateOf(_now.Clip);
        _before.Time += seconds * RateOf(_before.Clip);
        _blend += seconds / BlendSeconds;

        float RateOf(Clip played) => played.Speed > 0 ? speed / played.Speed : 1;
    }

    public void Sample(RigPose into)
    {
        if (_blend < 1)
            _before.Clip.Sample(_before.Time, into);
        _now.Clip.Sample(_now.Time, into, Easing.Smooth(_blend));
    }
}
