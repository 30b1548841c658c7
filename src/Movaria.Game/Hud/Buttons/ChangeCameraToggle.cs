using Movaria.Game.Cameras;
using Movaria.Game.Driving;
using Movaria.Game.Driving.Keys;

namespace Movaria.Game.Hud.Buttons;

/// <summary>Asks for the next view and shows the number of the one that came. A tunnel locks it.</summary>
public sealed class ChangeCameraToggle() : CarButton(DrivingAction.Camera, Symbol.Video)
{
    private const float CameraButtonLockedAlpha = 0.8f;

    private static readonly string[] Numbers = ["1", "2", "3", "4", "5", "6"];

    private CameraMode _mode;
    private bool _isLocked;

    public event Action? OnCycleCamera;

    public void UpdateStateFromMode(CameraMode mode) => _mode = mode;

    protected override void OnCreated() => Listen(Topics.Car.CAMERA_SWITCH_LOCK_CHANGED, SetCameraButtonLocked);

    // The car may have begun in a tunnel.
    protected override void OnStarted()
    {
        base.OnStarted();
        SetCameraButtonLocked(CameraData.Instance.IsCameraSwitchLocked);
    }

    protected override void OnPressed(VehicleController car)
    {
        if (_isLocked)
            return;
        PlayClick();
        OnCycleCamera?.Invoke();
    }

    protected override void Follow(VehicleController car) =>
        View.Show(null, Numbers[Math.Min((int)_mode, Numbers.Length - 1)], _isLocked ? Symbol.Lock : Symbol.Video);

    private void SetCameraButtonLocked(bool isLocked) => (_isLocked, View.Opacity) = (isLocked, isLocked ? CameraButtonLockedAlpha : 1);
}
