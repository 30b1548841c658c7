using Movaria.Session.Scenes;

namespace Movaria.Game.Multiplayer.SceneObjects;

/// <summary>
/// Draws a thing gently to a place that is known only now and then, and puts it there at once from far away. What moves all
/// the time has a <see cref="Session.Motion.MotionTrack"/> instead. It is for things that players push about, such as a
/// ball; the game has none.
/// </summary>
internal sealed class NetworkCustomLerp : Component
{
    /// <summary>Of the way that is left, for each step of the physics.</summary>
    public float LerpFactor { get; init; } = 0.1f;

    public float RotationLerpFactor { get; init; } = 0.2f;

    /// <summary>Metres.</summary>
    public float MinTeleportDistance { get; init; } = 30;

    /// <summary>Where it stands, until somebody sets another place.</summary>
    public Pose Target { get; set; }

    protected override void OnCreated() => Target = Transform.Pose;

    protected override void OnFixedStep()
    {
        // The owner's is where he puts it.
        if (Object.Get<SharedObject>() is { Replica.IsMine: true })
            return;
        var now = Transform.Pose;
        Transform.Pose =
            Vector3.Distance(now.Position, Target.Position) < MinTeleportDistance
                ? new Pose(
                    Vector3.Lerp(now.Position, Target.Position, Math.Clamp(LerpFactor, 0, 1)),
                    Quaternion.Slerp(now.Rotation, Target.Rotation, Math.Clamp(RotationLerpFactor, 0, 1))
                )
                : Target;
    }
}
