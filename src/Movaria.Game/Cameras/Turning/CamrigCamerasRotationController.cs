using Movaria.Game.Cameras.Rig;
using Movaria.Game.Driving;

namespace Movaria.Game.Cameras.Turning;

/// <summary>Orbits a camera round the point it looks at. On a car it looks backwards as long as that is in reverse gear.</summary>
public sealed class CamrigCamerasRotationController() : CamrigRotateCameraBase(CameraStage.Finalize, RECENTER_TIME)
{
    /// <summary>A little more than half a turn: the shorter way there and back then leads over the street, not through the houses.</summary>
    private const float LookBack = 180.1f;

    private const float RECENTER_TIME = 0.2f;

    // Dragging the selector from D to P passes R, which shouldn't turn the view.
    private const float PassingTime = 0.2f;

    private VehicleController? _car;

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

    protected internal override void Jump()
    {
        FollowGear();
        base.Jump();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        _car = Object.GetInParents<VehicleController>();
        _car.Alive?.Transmission.Shifted += OnShifted;
    }

    private void OnShifted(int from, int to)
    {
        if (to < 0)
            Invoke(FollowGear, PassingTime);
        else
            FollowGear();
    }

    private void FollowGear()
    {
        if (_car.Alive is not { } car)
            return;

        float yaw = car.Transmission.Gear < 0 ? LookBack : 0;
        if (yaw != DefaultRotation.X)
            (DefaultRotation, TargetRotation) = (DefaultRotation with { X = yaw }, TargetRotation with { X = yaw });
    }
}
