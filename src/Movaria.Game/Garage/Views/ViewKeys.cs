using Movaria.Game.Cameras;
using Movaria.Game.Menus;

namespace Movaria.Game.Garage.Views;

/// <summary>For players without a mouse: A and D turn the car, W and S or the triggers bring it nearer.</summary>
internal sealed class ViewKeys : Component
{
    private const float TurnSpeed = 80,
        ZoomSpeed = 0.7f;

    [Inject]
    private CameraData _data;

    [Inject]
    private Devices _devices;

    [Inject]
    private UiRoot _root;

    protected override void OnFrame()
    {
        if (
            !_root.TakesInput
            || _root.InputScope != _root.Screen.Content
            || _root.Focus.Current is { TakesText: true }
            || UIManager.InstanceOrNull?.ViewLocked.Any == true
        )
            return;
        float triggers = _devices.Axis(PadAxis.LeftTrigger) - _devices.Axis(PadAxis.RightTrigger);
        // In the main menu these keys choose an entry, and where the view can be moved sideways they have another job.
        var keys = _root.Focus.IsWasdTaken && !_data.CanPan ? new Vector2(_devices.Axis(Key.A, Key.D), _devices.Axis(Key.W, Key.S)) : default;
        _data.RotationDelta += new Vector2(keys.X * TurnSpeed * Time.Delta, 0);
        _data.PinchDelta += (keys.Y + triggers) * ZoomSpeed * Time.Delta;
    }
}
