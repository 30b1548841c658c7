using Movaria.Session.Motion;
using Movaria.Session.Objects;

namespace Movaria.Session.Scenes;

/// <summary>
/// Joins a scene object to what all players know of it. An own object is followed wherever it goes, the copy of another
/// player's object is moved.
/// </summary>
public sealed class SharedObject : Component
{
    /// <summary>No car gets there in one step: it was put there.</summary>
    private const float LongestStep = 5;

    private Pose _last;

    public required Replica Replica { get; init; }

    /// <summary>0 to 1: others fade out when there is no news of them.</summary>
    public float Visibility { get; private set; } = 1;

    protected override void OnCreated() => _last = Transform.Pose;

    protected override void OnDestroyed()
    {
        if (Replica.IsMine)
            Replica.Session.Despawn(Replica);
    }

    internal void Follow(float seconds)
    {
        Pose now = Transform.Pose;
        Vector3 way = now.Position - _last.Position;
        Quaternion turn = now.Rotation * Quaternion.Conjugate(_last.Rotation);
        if (way.Length() > LongestStep)
        {
            Replica.MarkJump();
            (way, turn) = (Vector3.Zero, Quaternion.Identity);
        }

        // For small angles, twice the imaginary part is the turn in radians.
        Vector3 turning = 2 * MathF.Sign(turn.W) * new Vector3(turn.X, turn.Y, turn.Z) / seconds;
        Replica.Move(now.Position, now.Rotation, way / seconds, turning);
        _last = now;
    }

    internal void Show(double now)
    {
        if (!Replica.Motion.HasSamples)
            return;
        Replica.Motion.Advance(now);
        MotionSample at = Replica.Motion.At(now);
        Transform.Pose = new Pose(at.Position, at.Rotation);
        Visibility = Replica.Motion.Visibility(now);
    }
}
