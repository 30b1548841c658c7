/*
 * Turns slider or pinch into a wished zoom, which Zoom follows with a lag. Apply scales the offset
 * from the look-at point by Zoom times BaseZoom, so a product below 1 brings the camera closer.
 * Creation and recentring set 1 at once, without the lag.
 */
using Movaria.Game.Cameras.Rig;
using Movaria.Game.Core;

namespace Movaria.Game.Cameras.Turning;

/// <summary>Scales a camera's distance to the point it looks at, by pinch, wheel or slider.</summary>
public sealed class CamrigCameraZoomController(CameraStage stage = CameraStage.Finalize) : CameraExtension(stage)
{
    public static readonly Vector2 DefaultSliderZoomRange = new(0.4f, 1.3f);

    private const float LerpTime = 0.2f;

    [Inject]
    private CameraData _data;
    private Vector2 _sliderZoomRange = DefaultSliderZoomRange;
    private float _targetZoom = 1;

    public Vector2 ZoomRange { get; set; } = new(0.8f, 1.2f);

    /// <summary>Multiplies the player's zoom.</summary>
    public float BaseZoom { get; set; } = 1;

    public float Zoom { get; private set; } = 1;

    public void SetLimits(float minimum, float maximum) => _sliderZoomRange = new(minimum, maximum);

    public void Reset()
    {
        Zoom = _targetZoom = 1;
        _data.ClearTargetZoom();
    }

    protected internal override void Apply(ref CameraState state, float delta)
    {
        // A slider value from 0 up wins over pinching and ignores ZoomRange: 0.5 between 0.4 and
        // 1.3 gives 0.85. When it is negative, a frame that may zoom clamps the target even
        // without a pinch, so 0.4 becomes 0.8 with the default range.
        if (_data.TargetZoomNormalized >= 0)
            _targetZoom = float.Lerp(_sliderZoomRange.X, _sliderZoomRange.Y, _data.TargetZoomNormalized);
        else if (_data.CanZoom && delta > 0)
            _targetZoom = Math.Clamp(_targetZoom + _data.PinchDelta, ZoomRange.X, ZoomRange.Y);

        Zoom = float.Lerp(Zoom, _targetZoom, Lag.Share(delta, LerpTime));
        if (state.LookAt is { } target)
            state.Position = target + (state.Position - target) * (Zoom * BaseZoom);
    }

    protected override void OnCreated()
    {
        Reset();
        Listen(CameraData.RecenterCamera, Reset);
    }
}
