using Movaria.Game.Cameras;
using Movaria.Game.Cameras.Rig;
using Movaria.Game.Cameras.Turning;
using Movaria.Game.Core;

namespace Movaria.Game.PhotoStudio.Photography;

/// <summary>Leads the camera round the car and up and down, leans it to a side, and lets it look past the car.</summary>
public sealed class PhotoStudioCameraController() : CameraExtension(CameraStage.Finalize)
{
    /// <summary>Degrees a second with a stick pushed all the way.</summary>
    private const float TurnSpeed = 70,
        LookSpeed = 24;

    private const float LerpTime = 0.2f,
        RollSpeed = 12,
        AltitudeSpeed = 1;

    private static readonly AngleInterval Rolls = new(-10, 10),
        Pitches = new(-10, 60),
        YawLooks = new(-100, 100),
        PitchLooks = new(-60, 60);

    [Inject]
    private CameraData _data;
    private Vector2 _rotation,
        _targetRotation;
    private float _rising,
        _rolling;

    /// <summary>Metres by which the camera has been raised, 0 to 1.</summary>
    public float Altitude { get; private set; }

    /// <summary>Degrees.</summary>
    public float Roll { get; private set; }

    /// <summary>Degrees round the car.</summary>
    public float Yaw => _rotation.X;

    /// <summary>Degrees above the view that it begins with.</summary>
    public float Pitch => _rotation.Y;

    /// <summary>Degrees to the right of the car and above it.</summary>
    public Vector2 Look { get; private set; }

    /// <summary>Right and up, each from -1 to 1: what leads the camera round the car.</summary>
    public Vector2 OrbitStick { get; set; }

    /// <summary>The same for where it looks.</summary>
    public Vector2 LookStick { get; set; }

    public void SetAltitude(bool update, bool up) => _rising = Direction(update, up);

    public void SetRoll(bool update, bool right) => _rolling = Direction(update, right);

    /// <summary>Back to the view that the studio begins with.</summary>
    public void Recenter() => (_targetRotation, Look, Altitude, Roll) = (default, default, 0, 0);

    protected override void OnCreated() => Listen(CameraData.RecenterCamera, Recenter);

    protected internal override void Jump() => _rotation = _targetRotation;

    protected internal override void Apply(ref CameraState state, float delta)
    {
        Advance(delta);
        if (state.LookAt is not { } target)
            return;

        var away = state.Position - target;
        var right = Vector3.Normalize(Vector3.Cross(Vector3.UnitY, away));
        var orbit = About(Vector3.UnitY, -Yaw) * About(right, -Pitch);
        state.Position = target + Vector3.Transform(away, orbit) + Vector3.UnitY * Altitude;
        state.Orientation = About(Vector3.UnitY, Look.X) * orbit * state.Orientation;
        state.Turn(new Vector3(-Look.Y, 0, 0));
        state.Turn(new Vector3(0, 0, -Roll));
    }

    private static float Direction(bool update, bool forwards) =>
        !update ? 0
        : forwards ? 1
        : -1;

    private static Quaternion About(Vector3 axis, float degrees) => Quaternion.CreateFromAxisAngle(axis, float.DegreesToRadians(degrees));

    private void Advance(float delta)
    {
        Altitude = Math.Clamp(Altitude + _rising * AltitudeSpeed * delta, 0, 1);
        Roll = Rolls.Limit(Roll + _rolling * RollSpeed * delta);
        Look = new(YawLooks.Limit(Look.X + LookStick.X * LookSpeed * delta), PitchLooks.Limit(Look.Y + LookStick.Y * LookSpeed * delta));
        var turn = OrbitStick * TurnSpeed * delta + (delta > 0 ? _data.RotationDelta : default);
        _targetRotation = new(AngleInterval.FullCircle.Limit(_targetRotation.X - turn.X), Pitches.Limit(_targetRotation.Y - turn.Y));
        float share = Lag.Share(delta, LerpTime);
        _rotation = new(AngleInterval.FullCircle.Step(_rotation.X, _targetRotation.X, share), Pitches.Step(_rotation.Y, _targetRotation.Y, share));
    }
}
