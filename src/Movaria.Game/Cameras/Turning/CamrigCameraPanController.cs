/*
 * Adds up pan input into a wished offset, clamped to the limits, and lets the shown offset follow
 * it with a lag. Apply then moves position and look-at point by the same shift, so viewing
 * direction and distance stay as they were. Recentring, or losing the right to pan, only zeroes
 * the wish, and the lag makes the view glide.
 */
using Movaria.Game.Cameras.Rig;
using Movaria.Game.Core;

namespace Movaria.Game.Cameras.Turning;

/// <summary>Shifts a camera and the point it looks at sideways and up, while panning is allowed.</summary>
public sealed class CamrigCameraPanController() : CameraExtension(CameraStage.Finalize)
{
    public static readonly Vector2 DefaultMaxPanOffset = new(3, 2);

    private const float PanSpeed = 3,
        LerpTime = 0.15f;

    [Inject]
    private CameraData _data;
    private Vector2 _maxPanOffset = DefaultMaxPanOffset,
        _panOffset,
        _targetPanOffset;

    public void SetLimits(float x, float y) => _maxPanOffset = new(x, y);

    /// <summary>The view glides back.</summary>
    public void ResetPan() => _targetPanOffset = default;

    protected internal override void Apply(ref CameraState state, float delta)
    {
        if (!_data.CanPan)
            ResetPan();
        else if (delta > 0)
            _targetPanOffset = Vector2.Clamp(_targetPanOffset + _data.PanDelta * PanSpeed, -_maxPanOffset, _maxPanOffset);
        _panOffset = Vector2.Lerp(_panOffset, _targetPanOffset, Lag.Share(delta, LerpTime));
        // Without a LookAt the sum stays null, and just the position moves.
        var shift = Vector3.Transform(new Vector3(_panOffset, 0), state.Orientation);
        (state.Position, state.LookAt) = (state.Position + shift, state.LookAt + shift);
    }

    protected override void OnCreated() => Listen(CameraData.RecenterCamera, ResetPan);
}
