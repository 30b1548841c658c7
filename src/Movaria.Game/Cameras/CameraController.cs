/*
 * Steps the player's car through its views and sets up what hangs on the chosen one. It changes
 * the mode only through CameraData, which stores and announces it; SetupCurrentCamera listens and
 * brings the rig, the interior topic and the audio into line, so a mode set elsewhere through
 * SetCameraMode takes the same path. Each late frame it passes the speed to a camera that blends
 * by it, moves the roadside camera when the car has left it behind or comes too close, and lets a
 * turned view drift back.
 */
using Movaria.Game.Audio;
using Movaria.Game.Cameras.Rig;
using Movaria.Game.Cameras.Turning;
using Movaria.Game.Cameras.Views;
using Movaria.Game.Driving;

namespace Movaria.Game.Cameras;

/// <summary>Works the camera rig of the player's car: steps through the views and tells who cares whether it is the inside one.</summary>
public sealed class CameraController : Component
{
    public const string OUTSIDE_CAMERA = "StaticOutside";

    public static readonly Topic<bool> OnLocalCameraInteriorSwitch = new("cameraLocalInteriorSwitch");

    /// <summary>A view that the player has turned comes back by itself when he lets go of it and drives on.</summary>
    private const float ReturnAfterSeconds = 1.5f,
        ReturnAboveKmh = 15;

    /// <summary>
    /// Metres over the ground; the height between car and camera is left out.
    /// </summary>
    private const float RoadsideClearance = 2;

    [Inject]
    private CameraData _data;

    [Inject]
    private PhysicsModule _physics;
    private VehicleController _vehicle = null!;
    private UICameraInputs _inputs = null!;
    private CamrigKeepPositionExtension _staticCamera = null!;
    private Roadside? _roadside;

    public required CamrigSystem CamrigCam { get; init; }

    public required Viewpoint MainCamera { get; init; }
    public required Curtain Curtain { get; init; }

    public float StaticOutsideCamMaxDistance { get; init; } = 20;

    public CameraMode CurrentCamera => _data.CameraMode;

    public bool IsInteriorCamera => CurrentCamera == CameraMode.Interior;

    /// <summary>The car has passed, or has turned and is about to run the camera over.</summary>
    private bool NeedsNewRoadside =>
        Vector3.Distance(_vehicle.Transform.Position, _staticCamera.TargetPosition) > StaticOutsideCamMaxDistance
        || (_vehicle.GapTo(_staticCamera.TargetPosition) with { Y = 0 }).Length() < RoadsideClearance;

    /// <summary>
    /// Relies on the numeric order of CameraMode, by which CamrigSystem also indexes its cameras.
    /// StaticOutside and anything above it wraps round to Exterior.
    /// </summary>
    private CameraMode NextCamera => CurrentCamera >= CameraMode.StaticOutside ? CameraMode.Exterior : CurrentCamera + 1;

    public static void SetLayerRecursively(SceneObject home, Layers layer)
    {
        home.Layer = layer;
        foreach (var child in home.Children)
            SetLayerRecursively(child, layer);
    }

    public void CycleGameplayCamera()
    {
        if (CamrigSystem.Blends(CurrentCamera, NextCamera))
            StepOn();
        else
            Curtain.Around(StepOn);

        // NextCamera is read when the step runs, not at the press. A second press while a cut
        // waits behind the curtain makes that cut at once and queues another, so two presses move
        // two views.
        void StepOn() => SetCameraState(NextCamera);
    }

    public void SetCameraState(CameraMode mode) => _data.SetCameraMode(mode);

    protected override void OnCreated()
    {
        _vehicle = Object.GetInParents<VehicleController>()!;
        _vehicle.Teleported += OnTeleported;
        _inputs = Object.GetRequired<UICameraInputs>();
        _staticCamera = CamrigCam.GetCamera(OUTSIDE_CAMERA)!.Object.GetRequired<CamrigKeepPositionExtension>();
        Listen(CameraData.ChangeCameraMode, SetupCurrentCamera);
        Listen(CameraData.NextCameraPressed, CycleGameplayCamera);
    }

    protected override void OnEnabled()
    {
        _data.SetCamera(MainCamera);
        SetCameraState(CameraMode.Exterior);
    }

    protected override void OnLateFrame()
    {
        var camera = CamrigCam.Current;
        if (camera is CamrigSpeedCamBlender blender)
            blender.Speed = _vehicle.SpeedKmh;

        if (CurrentCamera == CameraMode.StaticOutside && NeedsNewRoadside)
            PlaceStaticCamera();

        // At 15 km/h or less a turned view stays, however long the input rests.
        if (_inputs.IdleTime > ReturnAfterSeconds && _vehicle.SpeedKmh > ReturnAboveKmh)
            camera.Get<CamrigRotateCameraBase>()?.DriftBack(Time.Delta);
    }

    // The next car starts without a trailer, and the garage is never heard from a cabin.
    protected override void OnDestroyed()
    {
        if (_data.HasTrailerAttached)
            _data.OnTrailerDetached();
        ApplyAudio(interior: false);
    }

    private static void ApplyAudio(bool interior)
    {
        var audio = AudioManager.InstanceOrNull;
        audio?.SnapshotTransition(interior ? AudioSnapshotID.GameSounds_Interior : AudioSnapshotID.GameSounds_Default);
        audio?.SnapshotTransition(interior ? AudioSnapshotID.Music_Interior : AudioSnapshotID.Music_Default);
    }

    private void SetupCurrentCamera(CameraMode mode)
    {
        // In the garage the rig keeps its last camera, and neither the interior topic nor the
        // sound changes.
        if (mode == CameraMode.Garage)
            return;

        // Placed before it becomes current, so that listeners of OnCameraLive find it at its new
        // place.
        if (mode == CameraMode.StaticOutside)
            PlaceStaticCamera();
        CamrigCam.SetCurrentCamera(mode);
        // CameraData stores the mode before announcing it, so IsInteriorCamera already answers for
        // the new view.
        Publish(OnLocalCameraInteriorSwitch, IsInteriorCamera);
        ApplyAudio(IsInteriorCamera);
    }

    private void PlaceStaticCamera()
    {
        _roadside ??= new Roadside(World, _physics);
        CamrigCam.SetCameraPosition(OUTSIDE_CAMERA, _roadside.PlaceAheadOf(_vehicle.Transform));
    }

    private void OnTeleported()
    {
        // A view that is being blended away from may still be updated, so all of them drop their
        // lag, not just the current one.
        foreach (var camera in CamrigCam.Cameras)
            camera.Jump();
    }
}
