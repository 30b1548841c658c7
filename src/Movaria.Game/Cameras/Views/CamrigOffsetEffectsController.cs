using Movaria.Game.Cameras.Rig;
using Movaria.Game.Core;

namespace Movaria.Game.Cameras.Views;

/// <summary>Lets a camera fall back under throttle and come up under braking; from the seat it also looks into bends.</summary>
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
        SpeedForMaxStability = 108;

    private Vector3 _offset;
    private float _widening,
        _currentLookPan;

    /// <summary>Along the camera's axes, like <see cref="BrakeOffset"/>.</summary>
    public Vector3 AccelerationOffset { get; init; }

    public Vector3 BrakeOffset { get; init; }

    public bool EnableFOVModulation { get; init; }

    public bool EnableLookIntoTurn { get; init; }

    protected internal override void Jump() => (_offset, _widening, _currentLookPan) = (default, 0, 0);

    protected internal override void Apply(ref CameraState state, float delta)
    {
        bool isShifting = Car.Transmission.IsShifting;
        // Pedals that move nothing, at a red light or with the engine off, don't move the camera either.
        float rolling = Math.Clamp(Car.SpeedKmh / 10, 0, 1),
            throttle = Car.Input.Throttle,
            smoothing = isShifting ? LerpTime * 1.75f : LerpTime / (MathF.Max(throttle * throttle * throttle, throttle / 15) * 0.6f + 0.4f);
        var target = Car.Input.Brakes > 0 ? BrakeOffset * Car.Input.Brakes : AccelerationOffset * (isShifting ? 0 : throttle);
        _offset = Vector3.Lerp(_offset, target * rolling, Lag.Share(delta, smoothing));
        state.Shift(_offset);

        if (EnableFOVModulation)
        {
            _widening = float.Lerp(_widening, Widening(Impulse.Acceleration.Z, isShifting), Lag.Share(delta, FovLerpTime));
            state.FieldOfView += _widening;
        }

        if (EnableLookIntoTurn)
        {
            float seconds = float.Lerp(LookLerpTime, MaxLookLerpTime, Math.Clamp(Car.SpeedKmh / SpeedForMaxStability, 0, 1));
            _currentLookPan = float.Lerp(_currentLookPan, Car.Input.Steering * MaxLookAngle, Lag.Share(delta, seconds));
            state.Turn(Vector3.UnitY * _currentLookPan);
        }
    }

    private static float Widening(float acceleration, bool isShifting) =>
        acceleration switch
        {
            < -0.5f => -MathF.Min(1, -acceleration / MAX_DECELERATION_THRESHOLD) * MaxFOVDecrease,
            > 0.5f when !isShifting => MathF.Min(1, acceleration / MAX_ACCELERATION_THRESHOLD) * MaxFOVIncrease,
            _ => 0,
        };
}
