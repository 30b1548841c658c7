using Movaria.Game.Cameras.Rig;
using Movaria.Game.Core;

namespace Movaria.Game.Cameras.Turning;

/// <summary>Orbits a camera round the point it looks at. In reverse gear it swings round to look backwards.</summary>
public sealed class CamrigCamerasRotationController() : CamrigRotateCameraBase(CameraStage.Finalize, RECENTER_TIME)
{
    private const float RECENTER_TIME = 0.2f;

    /// <summary>Off for a camera that has nothing to do with the gearbox.</summary>
    public bool FollowsGear { get; init; } = true;

    public void SetDefaultRotation(float yaw, float pitch) => DefaultRotation = new(yaw, pitch);

    /// <summary>For a camera that has changed to the other side of the car.</summary>
    public void SwapYawInterval()
    {
        YawAngleInterval = YawAngleInterval.Mirrored;
        SetRotation(Rotation.X, Rotation.Y);
    }

    protected internal override void Apply(ref CameraState state, float delta)
    {
        if (state.LookAt is not { } target)
            return;

        Advance(delta, -Vector2.One);
        var offset = state.Position - target;
        var turn = Quaternion.CreateFromAxisAngle(Vector3.UnitY, float.DegreesToRadians(-Rotation.X));
        if (Vector3.Cross(Vector3.UnitY, offset) is var side && side.LengthSquared() > 1e-8f)
            turn *= Quaternion.CreateFromAxisAngle(Vector3.Normalize(side), float.DegreesToRadians(-Rotation.Y));
        (state.Position, state.Orientation) = (target + Vector3.Transform(offset, turn), turn * state.Orientation);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        if (!FollowsGear)
            return;

        Listen(Topics.Car.CAR_IN_REVERSE, LookBack);
        Listen(Topics.Car.CAR_IN_DRIVE, LookAhead);
        Listen(Topics.Car.CAR_IN_MANUAL, LookAhead);
    }

    private void LookBack() => Face(180);

    private void LookAhead() => Face(0);

    private void Face(float yaw) => (DefaultRotation, TargetRotation) = (DefaultRotation with { X = yaw }, TargetRotation with { X = yaw });
}
