using Movaria.People.Animation.Rig;

namespace Movaria.People.Animation.Clips;

/// <summary>A finished movement, stored as postures at a fixed rate.</summary>
public sealed class Clip
{
    private const float Rate = 30;

    private readonly Quaternion[] _turns; // frame by frame, all bones
    private readonly Vector3[] _hips;
    private readonly int _frames;

    public Clip(float length, bool loops, Func<float, RigPose> at)
    {
        (Length, Loops) = (length, loops);
        _frames = Math.Max(2, (int)MathF.Round(length * Rate) + 1);
        _turns = new Quaternion[_frames * Bones.Count];
        _hips = new Vector3[_frames];
        for (var f = 0; f < _frames; f++)
        {
            var pose = at(length * f / (_frames - 1));
            _hips[f] = pose.Hips;
            for (var b = 0; b < Bones.Count; b++)
            {
                var q = pose.Turns[b];
                // Neighbouring frames stay on the same half of the sphere, so that mixing them is a straight line.
                if (f > 0 && Quaternion.Dot(q, _turns[(f - 1) * Bones.Count + b]) < 0)
                    q = -q;
                _turns[f * Bones.Count + b] = q;
            }
        }
    }

    public bool Loops { get; }

    /// <summary>Seconds.</summary>
    public float Length { get; }

    /// <summary>Metres a second at which a gait's feet don't slide; 0 for what is done on the spot.</summary>
    public float Speed { get; init; }

    /// <summary>Moves a posture towards the one at a time in seconds; with a share of 1 all the way.</summary>
    public void Sample(float time, RigPose into, float share = 1)
    {
        time = Loops ? time - MathF.Floor(time / Length) * Length : Math.Clamp(time, 0, Length);
        var at = time / Length * (_frames - 1);
        var f = Math.Min((int)at, _frames - 2);
        var t = at - f;
        into.Hips = Vector3.Lerp(into.Hips, Vector3.Lerp(_hips[f], _hips[f + 1], t), share);
        ReadOnlySpan<Quaternion> a = _turns.AsSpan(f * Bones.Count, Bones.Count),
            b = _turns.AsSpan((f + 1) * Bones.Count, Bones.Count);
        for (var i = 0; i < Bones.Count; i++)
        {
            var turn = Quaternion.Normalize(Vector4.Lerp(a[i].AsVector4(), b[i].AsVector4(), t).AsQuaternion());
            into.Turns[i] = share < 1 ? Quaternion.Lerp(into.Turns[i], turn, share) : turn;
        }
    }
}
