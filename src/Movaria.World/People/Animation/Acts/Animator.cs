using Movaria.People.Animation.Rig;
using Movaria.Rendering;

namespace Movaria.People.Animation.Acts;

/// <summary>
/// Moves one figure through its repertoire: an act for the whole body, or steps while it walks, and gestures of the arms
/// laid over both. The game moves the figure itself; an act never does.
/// </summary>
public sealed class Animator(Repertoire acts)
{
    /// <summary>The layers of gestures.</summary>
    public const int Clapping = 1,
        Texting = 2,
        TextingWithBoth = 3,
        FistBump = 4,
        GestureLayers = 4;

    /// <summary>Anything quicker is a jerk.</summary>
    private const float ShortestBlend = .16f;

    private const float StandStill = .08f;

    private readonly Stride _stride = new(acts);
    private readonly RigPose _gesture = new();
    private readonly float[] _weights = new float[GestureLayers + 1],
        _times = new float[GestureLayers + 1];

    private (string Name, float Time) _now = (Repertoire.Standing, 0),
        _before = (Repertoire.Standing, 0);
    private float _blend = 1,
        _blendSeconds = 1;

    /// <summary>Over the ground in m/s, divided by the scale that the body is drawn at. Walking ends any act.</summary>
    public float Speed { get; set; }

    /// <summary>In the air the legs stop pacing.</summary>
    public bool Grounded { get; set; } = true;

    public string Act => _now.Name;

    public void CrossFade(string act, float seconds)
    {
        _ = acts[act]; // an unknown one must not wait for the first frame
        (_before, _now) = (_now, (act, 0));
        (_blend, _blendSeconds) = (0, MathF.Max(seconds, ShortestBlend));
    }

    public void Play(string act)
    {
        CrossFade(act, 0);
        _blend = 1;
    }

    /// <summary>True also for one that repeats: its time is the place within the loop.</summary>
    public bool IsPlaying(string act) => _now.Name == act && (acts[act].Loops || _now.Time < acts[act].Length);

    public void SetLayerWeight(int layer, float weight)
    {
        if (_weights[layer] <= 0)
            _times[layer] = 0;
        _weights[layer] = Math.Clamp(weight, 0, 1);
    }

    public void Advance(float seconds)
    {
        _stride.Advance(Grounded ? Speed : 0, seconds);
        _now.Time += seconds;
        _before.Time += seconds;
        _blend += seconds / _blendSeconds;
        for (var layer = 1; layer <= GestureLayers; layer++)
            _times[layer] += seconds;
        var rest = Repertoire.After(_now.Name);
        if (_now.Name == rest)
            return;
        // An act ends when the person walks on, and then blends into standing or sitting.
        var clip = acts[_now.Name];
        if (Speed > StandStill && _now.Name != Repertoire.Jump || !clip.Loops && _now.Time > clip.Length - .05f)
            CrossFade(rest, .25f);
    }

    public void Sample(RigPose into)
    {
        if (_blend < 1)
            acts[_before.Name].Sample(_before.Time, into);
        acts[_now.Name].Sample(_now.Time, into, Easing.Smooth(_blend));
        if (_now.Name == Repertoire.Standing)
            _stride.Sample(into);
        for (var layer = 1; layer <= GestureLayers; layer++)
        {
            if (_weights[layer] <= 0)
                continue;
            acts.Gesture(layer).Sample(_times[layer], _gesture);
            LayOver(into, Easing.Smooth(_weights[layer]));
        }
    }

    /// <summary>Arms, head and face; of the back a part, so that it bends along.</summary>
    private void LayOver(RigPose into, float weight)
    {
        for (var bone = Bone.Spine; (int)bone < Bones.Count; bone++)
        {
            if (bone is >= Bone.LeftThigh and <= Bone.LeftToes or >= Bone.RightThigh and <= Bone.RightToes)
                continue;
            var share = bone is Bone.Spine or Bone.Chest ? weight * .6f : weight;
            into[bone] = Quaternion.Slerp(into[bone], _gesture[bone], share);
        }
    }
}
