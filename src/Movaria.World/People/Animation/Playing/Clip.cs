using Movaria.People.Animation.Rig;

namespace Movaria.People.Animation.Playing;

/// <summary>A finished movement, stored as postures at a fixed rate.</summary>
public sealed class Clip
{
    public const float Rate = 30;

    private readonly Quaternion[] _turns; // frame by frame, all bones
    private readonly Vector3[] _hips;
    private readonly int _frames;

    public string Name { get; }
    public float Length { get; }
    public bool Loops { get; }

    public Clip(string name, float length, bool loops, Func<float, RigPose> at)
    {
        (Name, Length, Loops) = (name, length, loops);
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

    /// <summary>The same movement backwards.</summary>
    public Clip Reversed(string name)
    {
        var pose = new RigPose();
        return new Clip(name, Length, Loops, time =>
        {
            Sample(Length - time, pose);
            return pose;
        });
    }

    /// <summary>Writes the posture at a time in seconds. Only the first bones are filled if fewer are wanted.</summary>
    public void Sample(float time, RigPose into, int count = Bones.Count)
    {
        time = Loops ? time - MathF.Floor(time / Length) * Length : Math.Clamp(time, 0, Length);
        var at = time / Length * (_frames - 1);
        var f = Math.Min((int)at, _frames - 2);
        var t = at - f;
        into.Hips = Vector3.Lerp(_hips[f], _hips[f + 1], t);
        ReadOnlySpan<Quaternion> a = _turns.AsSpan(f * Bones.Count, count),
            b = _turns.AsSpan((f + 1) * Bones.Count, count);
        for (var i = 0; i < count; i++)
            into.Turns[i] = Mix(a[i], b[i], t);
    }

    /// <summary>A quick, good enough way between two near rotations on the same half of the sphere.</summary>
    internal static Quaternion Mix(Quaternion a, Quaternion b, float t)
    {
        var v = Vector4.Lerp(new Vector4(a.X, a.Y, a.Z, a.W), new Vector4(b.X, b.Y, b.Z, b.W), t);
        v *= 1 / MathF.Sqrt(v.LengthSquared());
        return new Quaternion(v.X, v.Y, v.Z, v.W);
    }
}
