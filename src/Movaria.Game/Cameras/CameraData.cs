using Movaria.Game.Driving;

namespace Movaria.Game.Cameras;

/// <summary>What all cameras share: the view, what the player asks of it in this frame, and what he may ask.</summary>
public sealed class CameraData(Messenger messenger)
{
    /// <summary>Asks every rig to return to its default view.</summary>
    public static readonly Topic RecenterCamera = new("cameraRecenter");
    public static readonly Topic NextCameraPressed = new("cameraNextPressed");
    public static readonly Topic<Viewpoint> MainCameraChanged = new("cameraMainChanged");

    /// <summary>For the rigs; comes after <see cref="Topics.Car.CAMERA_CHANGED"/>.</summary>
    public static readonly Topic<CameraMode> ChangeCameraMode = new("cameraChangeMode");
    public static readonly Topic<bool> TrailerAttached = new("cameraTrailerAttached");

    private CameraMode _modeBeforeLock;

    public static CameraData Instance => GameHost.Current.Get<CameraData>();

    public CameraMode CameraMode { get; private set; }

    /// <summary>The view that the player has chosen for driving, also while he can't have it.</summary>
    public CameraMode ChosenMode => IsCameraSwitchLocked ? _modeBeforeLock : CameraMode;

    public Viewpoint? CurrentCamera
    {
        get => field.Alive;
        private set;
    }

    /// <summary>Degrees to the right and up. Like pinch and pan it is added to, and is 0 again once the cameras stand.</summary>
    public Vector2 RotationDelta { get; set; }

    /// <summary>Below zero brings the camera closer.</summary>
    public float PinchDelta { get; set; }

    public Vector2 PanDelta { get; set; }

    public bool CanRotate { get; set; }

    /// <summary>False while a screen keeps drags for itself.</summary>
    public bool UICanRotate { get; set; } = true;

    public bool CanZoom { get; set; }

    public bool CanPan { get; set; }

    /// <summary>The player can't choose another view now.</summary>
    public bool IsCameraSwitchLocked { get; private set; }

    public bool HasTrailerAttached { get; private set; }

    /// <summary>How far the last trailer reaches behind the car's tail, and its height.</summary>
    public Vector2 TrailerSize { get; private set; }

    /// <summary>A zoom set by a slider, 0 to 1, or -1 for none.</summary>
    public float TargetZoomNormalized { get; private set; } = -1;

    public void SetCameraMode(CameraMode mode)
    {
        CameraMode = mode;
        messenger.Publish(Topics.Car.CAMERA_CHANGED, mode);
        messenger.Publish(ChangeCameraMode, mode);
    }

    public void SetCameraSwitchLock(bool locked)
    {
        _modeBeforeLock = ChosenMode;
        messenger.Publish(Topics.Car.CAMERA_SWITCH_LOCK_CHANGED, IsCameraSwitchLocked = locked);
    }

    public void SetCamera(Viewpoint camera)
    {
        CurrentCamera = camera;
        messenger.Publish(MainCameraChanged, camera);
    }

    public void SetTargetZoomNormalized(float value) => TargetZoomNormalized = Math.Clamp(value, 0, 1);

    public void ClearTargetZoom() => TargetZoomNormalized = -1;

    public void Recenter() => messenger.Publish(RecenterCamera);

    public void NextCamera() => messenger.Publish(NextCameraPressed);

    /// <param name="length">Metres that it reaches behind the car's tail.</param>
    public void OnTrailerAttached(float length, float height)
    {
        TrailerSize = new(length, height);
        messenger.Publish(TrailerAttached, HasTrailerAttached = true);
    }

    public void OnTrailerDetached() => messenger.Publish(TrailerAttached, HasTrailerAttached = false);

    public void Reset() => (RotationDelta, PinchDelta, PanDelta) = (default, 0, default);

    /// <summary>For a new scene. It announces nothing.</summary>
    public void ResetState()
    {
        Reset();
        ClearTargetZoom();
        (CameraMode, CurrentCamera) = (CameraMode.Exterior, null);
        (CanRotate, CanZoom, CanPan, HasTrailerAttached, IsCameraSwitchLocked) = (true, true, false, false, false);
    }
}
