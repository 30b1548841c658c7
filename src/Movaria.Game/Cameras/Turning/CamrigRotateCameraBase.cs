/*
 * Keeps a wished and a shown rotation; gestures, guidance and drifting change the wish, and the
 * shown one follows it with a lag. Subclasses call Advance once a frame from Apply and then use
 * Rotation to turn the camera. A recentre runs inside Advance on a clock of its own and shuts out
 * gestures until it is done.
 */
using Movaria.Game.Cameras.Rig;
using Movaria.Game.Core;

namespace Movaria.Game.Cameras.Turning;

/// <summary>Lets the player turn a camera within limits, and brings it back. Rotations hold yaw in X and pitch in Y.</summary>
public abstract class CamrigRotateCameraBase(CameraStage stage, float recenterTime) : CameraExtension(stage)
{
    [Inject]
    private CameraData _data;
    private Vector2 _recenterFrom;
    private float? _recentering;
    private long _lastSeen = long.MinValue;

    public AngleInterval YawAngleInterval { get; set; } = AngleInterval.FullCircle;

    public AngleInterval PitchAngleInterval { get; set; } = new(-10, 60);

    public float LerpTime { get; init; } = 0.2f;

    public Vector2 RotateSpeedMultiplier { get; init; } = Vector2.One;

    public Vector2 DefaultRotation { get; set; }

    public Vector2 Rotation { get; private set; }

    /// <summary>Where <see cref="Rotation"/> is heading.</summary>
    public Vector2 TargetRotation
    {
        get;
        set => field = new(YawAngleInterval.Limit(value.X), PitchAngleInterval.Limit(value.Y));
    }

    /// <summary>While the camera turns by itself, the player can neither turn nor recentre it.</summary>
    protected virtual bool IsGuided => false;

    /// <summary>
    /// Skips the lag. Rotation is read back from TargetRotation to get the limited values: with the
    /// default intervals, yaw -90 and pitch 80 become 270 and 60.
    /// </summary>
    public void SetRotation(float yaw, float pitch)
    {
        TargetRotation = new(yaw, pitch);
        Rotation = TargetRotation;
    }

    public void ResetToDefault() => SetRotation(DefaultRotation.X, DefaultRotation.Y);

    /// <summary>One frame of a slow return to the default.</summary>
    public void DriftBack(float delta)
    {
        if (IsGuided)
            return;

        float share = Lag.Share(delta, 0.35f);
        TargetRotation = new(
            YawAngleInterval.Step(TargetRotation.X, DefaultRotation.X, share),
            PitchAngleInterval.Step(TargetRotation.Y, DefaultRotation.Y, share)
        );
    }

    public void CancelRecenter() => _recentering = null;

    protected internal override void Jump() => Rotation = TargetRotation;

    protected override void OnCreated()
    {
        ResetToDefault();
        Listen(CameraData.RecenterCamera, Recenter);
    }

    /// <summary>Takes this frame's gesture and moves <see cref="Rotation"/> on.</summary>
    protected void Advance(float delta, Vector2 directions)
    {
        _lastSeen = Time.Frame;
        if (!_data.CanRotate)
        {
            CancelRecenter();
            return;
        }

        // Null plus a number stays null, so this branch runs only during a recentre. Each step
        // starts from the fixed _recenterFrom, which makes the return linear: with a recenterTime
        // of 0.2, frames of 0.05 seconds cover a quarter of the way each. The last one lands on
        // the default and clears the clock.
        if (_recentering + delta / recenterTime is { } progress)
        {
            _recentering = progress < 1 ? progress : null;
            TargetRotation = DefaultRotation;
            Rotation = Step(_recenterFrom, MathF.Min(1, progress));
            return;
        }

        if (!IsGuided && delta > 0)
            TargetRotation += _data.RotationDelta * RotateSpeedMultiplier * directions;
        Rotation = Step(Rotation, Lag.Share(delta, LerpTime));
    }

    private Vector2 Step(Vector2 from, float share) =>
        new(YawAngleInterval.Step(from.X, TargetRotation.X, share), PitchAngleInterval.Step(from.Y, TargetRotation.Y, share));

    /// <summary>
    /// Every camera of this kind hears the topic, but only one that has advanced in this frame or
    /// the last responds. A second call during a recentre is ignored, or it would start the clock
    /// again from halfway.
    /// </summary>
    private void Recenter()
    {
        bool isSeen = _lastSeen >= Time.Frame - 1;
        if (isSeen && !IsGuided && _recentering is null)
            (_recentering, _recenterFrom) = (0, Rotation);
    }
}
