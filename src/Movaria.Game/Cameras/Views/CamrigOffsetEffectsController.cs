using Movaria.Game.Cameras.Rig;
using Movaria.Game.Core;
using Movaria.Physics.Queries;

namespace Movaria.Game.Cameras.Views;

/// <summary>Lets a camera fall back under throttle and come up under braking, and lifts it over a trailer in its place; from the seat it also looks into bends.</summary>
public sealed class CamrigOffsetEffectsController() : CarCameraExtension(CameraStage.Aim)
{
    private const float MAX_ACCELERATION_THRESHOLD = 10,
        MAX_DECELERATION_THRESHOLD = 8,
        LerpTime = 0.25f,
        MaxFOVIncrease = 5,
        MaxFOVDecrease = 3,
        FovLerpTime = 0.3f,
        MaxLookAngle = 15,
        LookLerpTime = 0.2f,
        MaxLookLerpTime = 1,
        SpeedForMaxStability = 108,
        CHECK_CAMERA_RADIUS = 1.2f,
        CheckFrom = 1.7f,
        CheckOver = 2.5f,
        OverTheTrailer = 0.9f,
        LiftSeconds = 0.2f;

    [Inject]
    private PhysicsModule _physics;
    private Vector3 _offset;
    private float _widening,
        _currentLookPan,
        _trailerOffset;

    /// <summary>For cameras that a trailer can swing into, or that come to one at the kerb.</summary>
    public bool ApplyTrailerOffset { get; init; }

    /// <summary>Along the camera's axes, like <see cref="BrakeOffset"/>.</summary>
    public Vector3 AccelerationOffset { get; init; }

    public Vector3 BrakeOffset { get; init; }

    public bool EnableFOVModulation { get; init; }

    public bool EnableLookIntoTurn { get; init; }

    protected internal override void Jump() => (_offset, _widening, _currentLookPan, _trailerOffset) = (default, 0, 0, 0);

    protected internal override void Apply(ref CameraState state, float delta)
    {
        // Pedals that move nothing, at a red light or with the engine off, don't move the camera either.
        float rolling = Math.Clamp(Car.SpeedKmh / 10, 0, 1),
            throttle = Car.Input.Throttle,
            smoothing = LerpTime / (MathF.Max(throttle * throttle * throttle, throttle / 15) * 0.6f + 0.4f);
        var target = Car.Input.Brakes > 0 ? BrakeOffset * Car.Input.Brakes : AccelerationOffset * throttle;
        _offset = Vector3.Lerp(_offset, target * rolling, Lag.Share(delta, smoothing));
        if (ApplyTrailerOffset)
            LiftOverTrailer(ref state, delta);
        state.Shift(_offset);

        if (EnableFOVModulation)
        {
            // A change of gear is over in a moment. A camera that followed it would nod.
            if (!Car.Transmission.IsShifting)
                _widening = float.Lerp(_widening, Widening(Impulse.Acceleration.Z), Lag.Share(delta, FovLerpTime));
            state.FieldOfView += _widening;
        }

        if (EnableLookIntoTurn)
        {
            float seconds = float.Lerp(LookLerpTime, MaxLookLerpTime, Math.Clamp(Car.SpeedKmh / SpeedForMaxStability, 0, 1));
            _currentLookPan = float.Lerp(_currentLookPan, Car.Input.Steering * MaxLookAngle, Lag.Share(delta, seconds));
            state.Turn(Vector3.UnitY * _currentLookPan);
        }
    }

    private void LiftOverTrailer(ref CameraState state, float delta)
    {
        var above = state.Position + Vector3.UnitY * CheckFrom;
        var others = new CastFilter(Layers.Vehicle.Mask, Ignore: Car.Rigid);
        float wanted =
            _physics.World.Queries.SphereCast(above, CHECK_CAMERA_RADIUS, -Vector3.UnitY, CheckOver, others, out var hit)
            && hit.Owner is SceneObject { Tag: Tag.Trailer }
                ? MathF.Max(0, hit.Point.Y + OverTheTrailer - state.Position.Y)
                : 0;
        _trailerOffset = float.Lerp(_trailerOffset, wanted, Lag.Share(delta, LiftSeconds));
        if (_trailerOffset < 0.01f || state.LookAt is not { } target)
            return;

        var before = CameraState.Towards(target - state.Position);
        state.Position += Vector3.UnitY * _trailerOffset;
        state.Orientation = CameraState.Towards(target - state.Position) * Quaternion.Conjugate(before) * state.Orientation;
    }

    private static float Widening(float acceleration) =>
        acceleration switch
        {
            < -0.5f => -MathF.Min(1, -acceleration / MAX_DECELERATION_THRESHOLD) * MaxFOVDecrease,
            > 0.5f => MathF.Min(1, acceleration / MAX_ACCELERATION_THRESHOLD) * MaxFOVIncrease,
            _ => 0,
        };
}
