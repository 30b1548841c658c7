using Movaria.Game.Cameras.Rig;
using Movaria.Game.Core;

namespace Movaria.Game.Cameras.Views;

/// <summary>
/// The body of a chase camera. It starts from the camera's own offsets and screen position, which hold at rest; it
/// swings after the car through bends and over crests, takes none of its roll, and widens with speed.
/// </summary>
public sealed class ExteriorCamera() : CarCameraExtension(CameraStage.Body)
{
    private const float HeadingTime = 0.24f,
        PitchTime = 0.45f,
        HeightTime = 0.1f,
        SpeedTime = 0.35f,
        OverlookTime = 1.2f,
        OverlookBelowKmh = 70,
        FullOverlookKmh = 55;

    /// <summary>Where the car was at the last picture, and how far the camera is behind it: pitch, heading, height.</summary>
    private Vector3 _last,
        _behind;
    private Vector3 _followInertiaOffset,
        _followInertiaSpeed;
    private float _speed,
        _steering,
        _screenOffsetInertia,
        _overlook;

    public ExteriorCameraConfiguration Settings { get; init; } = new();

    /// <summary>Added to the offset at town speeds.</summary>
    public Vector3 Overlook { get; set; }

    private Vector3 Attitude => Car.Transform.Angles with { Z = Car.Transform.Position.Y };

    private float WantedOverlook => Math.Clamp((OverlookBelowKmh - Car.SpeedKmh) / (OverlookBelowKmh - FullOverlookKmh), 0, 1);

    protected internal override void Jump()
    {
        (_last, _speed, _overlook) = (Attitude, Car.SpeedKmh, WantedOverlook);
        (_behind, _steering, _screenOffsetInertia) = (default, 0, 0);
        (_followInertiaOffset, _followInertiaSpeed) = (default, default);
    }

    protected internal override void Apply(ref CameraState state, float delta)
    {
        Trail(delta);
        _speed = float.Lerp(_speed, Car.SpeedKmh, Lag.Share(delta, SpeedTime));
        _overlook = float.Lerp(_overlook, WantedOverlook, Lag.Share(delta, OverlookTime));
        float pace = Math.Clamp(_speed / Settings.MaxCarSpeed, 0, 1);
        // Gently in and out: a change of gear, which is over in a moment, mustn't make the camera nod.
        _followInertiaOffset = Lag.Spring(
            _followInertiaOffset,
            Settings.FollowInertiaOffset * Jolt,
            ref _followInertiaSpeed,
            delta,
            Settings.FollowInertiaLerpTime
        );
        _screenOffsetInertia = float.Lerp(_screenOffsetInertia, Settings.ScreenOffsetInertia * Jolt.Z, Lag.Share(delta, 0.5f));
        // At speed the wheels turn only a few degrees: the driver's wish says more than their angle.
        float steering = Car.Input.Steering * Math.Clamp(Car.Speed / 12, 0, 1);
        _steering = float.Lerp(_steering, steering, Lag.Share(delta, Settings.ScreenOffsetSteeringLerpTime));

        var ground = Car.Transform.Position - Vector3.UnitY * _behind.Z;
        float pitch = _last.X - _behind.X,
            heading = _last.Y - _behind.Y + _steering * Settings.SteeringRotationAngle;
        var target = Pose.At(ground, new Vector3(pitch, _last.Y, 0)).ToWorld(Camera.AimOffset);
        var offset = (Camera.FollowOffset - Camera.AimOffset) * Vector3.Lerp(Vector3.One, Settings.FollowOffsetSpeed, pace) + _followInertiaOffset;
        offset += Overlook * _overlook;
        state.LookAt = target;
        state.Position = Pose.At(target, new Vector3(pitch, heading, 0)).ToWorld(offset);

        var onScreen = Settings.ScreenOffsetSpeed * pace + new Vector2(-_steering * Settings.ScreenOffsetSteering, _screenOffsetInertia);
        state.FieldOfView = float.Lerp(Settings.StartFOV, Settings.EndFOV, Math.Clamp(_speed * 1.2f / Settings.MaxSpeedFOVLimit, 0, 1));
        // A bus is seen from beside its lane. It stands as far aside in the picture, so that the road runs straight on and the
        // driver sees whether he is in his lane.
        onScreen.X += Overlook.X * _overlook / offset.Z / (2 * Camera.Aspect * MathF.Tan(float.DegreesToRadians(state.FieldOfView / 2)));
        state.ScreenPosition = Vector2.Clamp(state.ScreenPosition + onScreen, new(0.1f), new(0.9f));
    }

    private void Trail(float delta)
    {
        var now = Attitude;
        // A car that rolls over or stands on its nose doesn't take the camera with it.
        now.X = Math.Clamp(Degrees.Between(0, now.X), -20, 20);
        _behind = new Vector3(
            Lag.Behind(_behind.X, Degrees.Between(_last.X, now.X), delta, PitchTime),
            Lag.Behind(_behind.Y, Degrees.Between(_last.Y, now.Y), delta, HeadingTime),
            Math.Clamp(Lag.Behind(_behind.Z, now.Z - _last.Z, delta, HeightTime), -0.5f, 0.2f)
        );
        _last = now;
    }
}

/// <summary>How a chase camera answers to speed, jolts and steering.</summary>
public sealed record ExteriorCameraConfiguration
{
    /// <summary>The km/h at which the offsets for speed are fully there.</summary>
    public float MaxCarSpeed { get; init; } = 180;

    /// <summary>Factors on the offset at rest: lower and nearer makes the road rush, and makes up for the wider lens.</summary>
    public Vector3 FollowOffsetSpeed { get; init; } = new(1, 0.9f, 0.9f);

    public Vector3 FollowInertiaOffset { get; init; } = new(-0.25f, -0.1f, -0.7f);

    public float FollowInertiaLerpTime { get; init; } = 0.8f;

    public Vector2 ScreenOffsetSpeed { get; init; } = new(0, -0.01f);

    public float ScreenOffsetInertia { get; init; } = -0.04f;

    /// <summary>Makes room in the picture on the side to which the car turns.</summary>
    public float ScreenOffsetSteering { get; init; } = 0.035f;

    public float ScreenOffsetSteeringLerpTime { get; init; } = 0.6f;

    public float SteeringRotationAngle { get; init; } = -1.5f;

    public float StartFOV { get; init; } = 56;

    public float EndFOV { get; init; } = 69;

    public float MaxSpeedFOVLimit { get; init; } = 220;
}
