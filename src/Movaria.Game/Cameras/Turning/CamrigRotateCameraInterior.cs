/*
 * Turns the camera in its own axes by the rotation that the base class keeps, and leans it forward
 * as the yaw grows. The junction look is a routine that only moves TargetRotation; Advance makes
 * the head follow. While it runs, IsGuided keeps gestures and recentring out.
 */
using Movaria.Game.Cameras.Rig;

namespace Movaria.Game.Cameras.Turning;

/// <summary>Turns the driver's head: by the player's gestures, or once to the left and the right before a junction.</summary>
public sealed class CamrigRotateCameraInterior() : CamrigRotateCameraBase(CameraStage.Aim, RECENTER_TIME)
{
    private const float RECENTER_TIME = 0.5f,
        LOOK_LEFT_RIGHT_DURATION = 2;

    /// <summary>Metres that a driver bends forward to look past the pillars at his sides.</summary>
    private const float Lean = 0.15f;

    private bool _lookingLeftRight;

    protected override bool IsGuided => _lookingLeftRight;

    protected internal override void Apply(ref CameraState state, float delta)
    {
        Advance(delta, new Vector2(1, -1));
        // No lean at yaw 0, the full 0.15 at 90 degrees to either side. The cosine also makes 270
        // count the same as -90.
        state.Shift(Vector3.UnitZ * (Lean * (1 - MathF.Cos(float.DegreesToRadians(Rotation.X)))));
        state.Turn(new Vector3(Rotation.Y, Rotation.X, 0));
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        Listen(Topics.UI.LOOK_LEFT_RIGHT_BUTTON_CLICKED, OnLookLeftRight);
    }

    private void OnLookLeftRight()
    {
        if (!_lookingLeftRight)
            StartRoutine(LookLeftRight());
    }

    private IEnumerator<Wait> LookLeftRight()
    {
        // A running recentre would set TargetRotation back to the default in every Advance.
        CancelRecenter();
        _lookingLeftRight = true;
        try
        {
            // Needs an interval with ends: on FullCircle both 0 and 360 are limited to 0.
            TargetRotation = DefaultRotation with { X = YawAngleInterval.Minimum };
            yield return Wait.Seconds(LOOK_LEFT_RIGHT_DURATION / 2);
            TargetRotation = DefaultRotation with { X = YawAngleInterval.Maximum };
            yield return Wait.Seconds(LOOK_LEFT_RIGHT_DURATION / 2);
            TargetRotation = DefaultRotation;
            // Stays guided for 0.22 seconds at the default LerpTime, while the head comes back.
            yield return Wait.Seconds(LerpTime * 1.1f);
        }
        finally
        {
            _lookingLeftRight = false;
        }
    }
}
