/*
 * Turns screens, anchors and freshly spawned cars into one view of the car and hands it to the
 * virtual camera. Such a change goes through Move, which alters the framing, anchor or turning
 * limits and starts a glide from the view on screen to the new one. OnLateFrame then works out
 * Wanted afresh, lets the path adjuster blend towards it, turns the stand and writes the offsets
 * and lens. Wanted, Aim and Move read the current car, so OnCarSpawned must have set it before
 * they run.
 */
using Movaria.Engine.Window;
using Movaria.Game.Cameras;
using Movaria.Game.Cameras.Rig;
using Movaria.Game.Cameras.Turning;
using Movaria.Game.Cars;
using Movaria.Game.Driving;
using Movaria.Game.Garage.Showroom;
using Movaria.Game.Looks;
using Movaria.Game.Looks.Customize;
using Movaria.Game.Menus;
using Movaria.Game.States;
using Movaria.Rendering;

namespace Movaria.Game.Garage.Views;

/// <summary>
/// Shows the whole car or one of its anchors. The eye stays in the corner of the hall where the light is best, and the
/// stand turns the wanted side of the car towards it.
/// </summary>
public sealed class GarageCameraController : Manager<GarageCameraController>
{
    public const int CAMERA_ACTIVE_PRIORITY = 40;
    /// <summary>
    /// Durations are in seconds and turns in degrees: at 4 degrees a second an idle car needs 90
    /// seconds for a full circle.
    /// </summary>
    private const float AnchorSeconds = 0.9f,
        CarSeconds = 0.5f,
        ArrivalTurn = 14,
        IdleSeconds = 3,
        IdleTurnSpeed = 4;

    [Inject]
    private CameraData _data;

    [Inject]
    private Display _display;
    private readonly GarageCameraPathAdjuster _path = new();
    private VirtualCamera _camera = null!;
    private StandRotation _rotation = null!;
    private CamrigCameraZoomController _zoom = null!;
    private UICameraInputs _inputs = null!;
    private CarLooks? _car;
    private CarFraming _framing = CarFraming.Menu;
    /// <summary>
    /// Null while the whole car is shown.
    /// </summary>
    private GarageView? _anchorView;
    private string _lastAnchorId = "";

    /// <summary>What is seen now, before the player's zoom.</summary>
    public GarageView View { get; private set; } = new(Vector3.UnitY, Hall.BestCorner, 3, 10);

    private GarageView Wanted
    {
        get
        {
            // A height of 0 counts as 1, so the aspect stays finite.
            float aspect = _display.Size.Width / (float)Math.Max(1, _display.Size.Height);
            var view = _anchorView ?? GarageCameraSettings.WholeCar(_car!.Design, _framing, aspect);
            // The player's turn is added to the base view and never stored in it: the whole car's
            // 38 degrees with a yaw of 52 gives 90.
            return view with { Around = view.Around + _rotation.Rotation.X, Pitch = view.Pitch + _rotation.Rotation.Y };
        }
    }

    public void OnAnchorChanged(string newAnchorId)
    {
        if (newAnchorId == AnchorNames.PAINT_ANCHOR || !_car.IsAlive)
            return;
        // Kept so that OnCarSpawned can aim at the same part of the next car.
        _lastAnchorId = newAnchorId;
        Aim(AnchorSeconds);
    }

    /// <summary>Turns the car to be seen from there, in degrees from its front and above the usual view.</summary>
    public void TurnTo(float around, float pitch = 0) =>
        Move(AnchorSeconds, () => _rotation.SetRotation(_rotation.Rotation.X + Degrees.Between(Wanted.Around, around), pitch));

    /// <summary>Shows at once what a glide was leading to: between two places it would sweep through neither.</summary>
    public void Jump() => _path.Finish();

    /// <summary>Turns the car once all the way round.</summary>
    public void ShowOff(float seconds) => StartRoutine(Spin(seconds));

    internal static void Furnish(SceneObject camera, Transform carHolder)
    {
        camera.Add(new Viewpoint());
        camera.Add(new CameraBrain());
        camera.Add(new UICameraInputs());
        camera.Add(new ViewKeys());
        camera.Add(
            new VirtualCamera
            {
                Priority = CAMERA_ACTIVE_PRIORITY,
                Follow = carHolder,
                LookAt = carHolder,
                Near = 0.08f,
            }
        );
        camera.Add(new StandRotation());
        camera.Add(new CamrigCameraZoomController(CameraStage.Body) { ZoomRange = new(0.6f, 1.2f) });
        camera.Add(new StayInHall());
        camera.Add(new CamrigCameraPanController());
        camera.Add(new CamrigCameraCollisionPush());
        // Goes last, because OnCreated looks up the components added above on this same object.
        camera.Add(new GarageCameraController());
    }

    protected override void OnCreated()
    {
        _camera = Object.GetRequired<VirtualCamera>();
        _rotation = Object.GetRequired<StandRotation>();
        _zoom = Object.GetRequired<CamrigCameraZoomController>();
        _inputs = Object.GetRequired<UICameraInputs>();
        _data.SetCamera(Object.GetRequired<Viewpoint>());
        Listen(Topics.Customization.FOCUS_ANCHOR_CAMERA, OnAnchorChanged);
        Listen(Topics.Garage.CAR_SPAWNED, OnCarSpawned);
    }

    protected override void OnStarted() => _data.SetCameraMode(CameraMode.Garage);

    protected override void OnLateFrame()
    {
        var menus = UIManager.InstanceOrNull;
        // Without a UIManager the comparison is null != true, so the inputs stay enabled.
        _inputs.Enabled = menus?.ViewLocked.Any != true;
        if (_car.IsAlive)
        {
            var framing = (menus?.CurrentScreen as IFramesCar)?.Framing ?? CarFraming.Menu;
            if (framing != _framing)
                Reframe(framing);
            if (_framing.Turns && _anchorView is null && _inputs.IdleTime > IdleSeconds)
                _rotation.TargetRotation += new Vector2(IdleTurnSpeed * Time.Delta, 0);
            View = _path.Update(Wanted, Time.RealDelta);
        }

        // The eye stands at View.Around in the car's space, so turning the car by the corner's
        // angle less that one leaves the eye at Hall.BestCorner: 90 + (BestCorner - 90).
        _camera.Follow!.LocalAngles = new Vector3(0, Hall.BestCorner - View.Around, 0);
        (_camera.FollowOffset, _camera.AimOffset) = (View.Eye, View.Aim);
        (_camera.FieldOfView, _camera.ScreenPosition) = (View.FieldOfView, View.ScreenPosition);
    }

    private void OnCarSpawned(SceneObject spawnedCar)
    {
        var (before, car) = (_car, spawnedCar.GetRequired<CarLooks>());
        // Asks only whether there was a car before; one that is no longer alive still counts as
        // the previous.
        bool isFirst = ReferenceEquals(before, null);
        _car = car;

        // Another model swings into its place; a new kit changes where it stands, to be compared.
        if (!isFirst && before!.VehicleId != car.VehicleId)
            View = View with { Around = Wanted.Around + ArrivalTurn };
        // The smallest positive float ends the glide at the first frame with any time in it, as
        // the quotient overflows and is capped at 1. A plain 0 would give 0 / 0 in a frame without
        // time.
        Aim(isFirst ? float.Epsilon : CarSeconds);
        ApplyLiveryCameraLimits(CarsManager.Instance.GetVehicleType(car.VehicleId));
    }

    private void ApplyLiveryCameraLimits(VehicleType type)
    {
        var limits = GarageCameraSettings.GetLiveryCameraLimits(type);
        Object.GetRequired<CamrigCameraPanController>().SetLimits(limits.MaxPanOffset.X, limits.MaxPanOffset.Y);
        Object.GetRequired<CamrigCameraCollisionPush>().SetLimits(limits.MinWorldY, limits.MaxWorldY, limits.RayOriginPullback);
        Object.GetRequired<StayInHall>().HighestEye = limits.MaxWorldY;
        _zoom.SetLimits(limits.SliderZoomRange.X, limits.SliderZoomRange.Y);
    }

    private IEnumerator<Wait> Spin(float seconds)
    {
        var framing = _framing;
        // Checked again after each frame, so picking an anchor or changing the framing stops the
        // spin where it has got to.
        for (float progress = 0, turned = 0; progress < 1 && _anchorView is null && framing == _framing; )
        {
            progress = MathF.Min(1, progress + Time.RealDelta / seconds);
            float angle = 360 * Easing.Smooth(progress);
            // Adds only this frame's share of the angle, which keeps whatever the player turns
            // meanwhile.
            _rotation.SetRotation(_rotation.Rotation.X + angle - turned, _rotation.Rotation.Y);
            turned = angle;
            yield return Wait.NextFrame();
        }
    }

    // Each screen begins with the car's best side.
    private void Reframe(CarFraming framing) => Move(AnchorSeconds, () =>
        {
            // Must come before LimitPitch, which reads the highest pitch from the new framing.
            _framing = framing;
            LimitPitch();
            _rotation.ResetToDefault();
            _zoom.Reset();
        });

    private void Aim(float seconds)
    {
        // Anchor views are laid out for the car's right side. Seen from 300 degrees, which is -60
        // by the short way, a rim view at 72 becomes -72 with its aim on the left; interior views
        // are left as they are.
        var view = GarageCameraSettings.OfAnchor(_lastAnchorId, _car!.Design, _car.Anchors);
        // The nearer side of the car will do.
        if (view is { IsInterior: false } outside && Degrees.Between(0, View.Around) < 0)
            view = outside.Mirrored();
        // Only an unchanged anchor view ends here. Null goes on even if the whole car was already
        // shown, since a new car may need another distance.
        if (view is not null && view == _anchorView)
            return;

        Move(seconds, () =>
        {
            // Read before _anchorView is overwritten, or going from an anchor back to the whole
            // car would look like no change.
            bool staysOnWholeCar = view is null && _anchorView is null;
            _anchorView = view;
            _rotation.YawAngleInterval =
                view is null ? AngleInterval.FullCircle
                : view.Value.IsInterior ? new(-18, 18)
                : new(-30, 30);
            LimitPitch();
            // Yaw and pitch are offsets to the base view, so a leftover turn would be added to the
            // new anchor and show it from the wrong side. Only a stay on the whole car keeps them.
            _rotation.SetRotation(staysOnWholeCar ? _rotation.Rotation.X : 0, staysOnWholeCar ? _rotation.Rotation.Y : 0);
            if (!staysOnWholeCar)
                _zoom.Reset();
        });
    }

    private void LimitPitch()
    {
        // Limits are relative to the base view: a low car shown whole at pitch 4.5 can be seen
        // from up to 26.5 degrees. The framing's own limit, if it has one, overrides both values.
        float usual = _anchorView?.IsInterior == true || _car!.Design.Size.Height > 2.3f ? 6 : 22;
        _rotation.PitchAngleInterval = new(-3, _framing.HighestPitch ?? usual);
    }

    /// <summary>Glides from what is seen now to what is wanted after the change.</summary>
    private void Move(float seconds, Action change)
    {
        // Read before the change, which may reset the zoom. View.Distance leaves the zoom out, so
        // the start is rescaled to keep the picture from jumping: distance 10 at zoom 0.8, reset
        // to 1, starts from 8.
        float zoom = _zoom.Zoom;
        change();
        Log.Info("[TRANSITION] Started");
        Log.Info(_path.CameraTransitionStarted(View with { Distance = View.Distance * zoom / _zoom.Zoom }, Wanted, _car!.Design.Size, seconds));
    }
}
