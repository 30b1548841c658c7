using Movaria.Game.Driving;
using Movaria.Game.Driving.Keys;

namespace Movaria.Game.Hud.Buttons;

/// <summary>
/// The rows of switches. For who drives by keys or gamepad they keep out of sight; they come with a move of the mouse,
/// the gamepad's second layer, and the controls on the screen.
/// </summary>
public sealed class CarControlButtonsPanel : HudPart
{
    private const float ShownAfterPointer = 4;

    [Inject]
    private Devices _devices;

    private readonly Row _stalk = new Row(Space.Xs).Named("Stalk"),
        _switches = new(Space.Xs);
    private readonly HudButton _pause = new(DrivingAction.Pause, Symbol.Pause),
        _onScreenControls = new(DrivingAction.OnScreenControls, Symbol.Steering);
    private double _pointedAt = double.MinValue;
    private bool? _areShown;

    public Row View { get; } = new Row(12).Named("CarButtons");

    public BlinkerToggle LeftBlinkerToggle { get; } = new(BlinkerState.Left);

    public BlinkerToggle RightBlinkerToggle { get; } = new(BlinkerState.Right);

    public SeatBeltToggle SeatBelt { get; } = new();

    public DriveModeButton DriveModeButton { get; } = new();

    public ChangeCameraToggle ChangeCameraToggle { get; } = new();

    public RespawnCarButton RespawnCarButton { get; } = new();

    public RepairButtonPulsating RepairButton { get; } = new();

    /// <summary>Neither turning the view nor working a menu.</summary>
    private bool IsPointing =>
        !Keys.IsTaken && (_devices.IsDown(PointerButton.Primary) ? _devices.PressIsOnInterface : _devices.PointerMove != default);

    public void SubscribeToOnCycleCameras(Action cycle) => ChangeCameraToggle.OnCycleCamera += cycle;

    public void UpdateCameraButton(CameraMode mode) => ChangeCameraToggle.UpdateStateFromMode(mode);

    /// <summary>One more switch of the car, from another feature.</summary>
    public void AddSwitch(CarButton button) => Fill(_switches, button);

    /// <summary>With a wheel on the screen, indicators and horn stand next to it, and larger.</summary>
    internal void Arrange(bool hasStalk)
    {
        (hasStalk ? Hud.Layout.Stalk : View).Insert(0, _stalk);
        foreach (var button in _stalk.Children)
            button.Size(hasStalk ? 60 : 38, hasStalk ? 52 : HudButton.RowHeight);
    }

    protected override void OnCreated()
    {
        Fill(_stalk, LeftBlinkerToggle, new HornButton(), RightBlinkerToggle);
        Fill(_switches, new EngineStateToggle(), SeatBelt, new HandBrakeToggle(), new LightsToggle(), new FlashButton());
        Fill(
            _switches,
            new DashboardHazardToggle(),
            new WipersToggle(),
            new DashBoardCruiseControlToggle(),
            DriveModeButton,
            new LookLeftRightButton(),
            new TrailerToggle()
        );
        View.Add(_switches);
        Hud.Layout.Bottom.Add(View);

        var corner = Hud.Layout.Corner;
        Fill(corner, RepairButton, RespawnCarButton, new RadioButton(), ChangeCameraToggle);
        corner.Holding(_onScreenControls, _pause);
        Listen(Topics.Car.CAMERA_CHANGED, UpdateCameraButton);
    }

    protected override void OnFrame(VehicleController car)
    {
        if (IsPointing)
            _pointedAt = Time.RealNow;
        Show(Hud.OnScreenControls.AreShown || Keys.IsModifierDown || Time.RealNow - _pointedAt < ShownAfterPointer);
        _pause.Show(null);
        _onScreenControls.Show(Hud.OnScreenControls.AreShown ? Palette.Signal : null);
    }

    private void Show(bool areShown)
    {
        if (areShown == _areShown)
            return;

        // A drive that begins without them doesn't show them leaving.
        var how =
            _areShown is null ? new Motion(0, Ease.Out)
            : areShown ? Tempo.Quick
            : Tempo.Slow;
        _areShown = areShown;
        Hud.Layout.MakeRoomForButtons(areShown, how);
        foreach (var part in (ReadOnlySpan<Element>)[View, Hud.Layout.Corner, Hud.GearBoxCursor.GearBox])
        {
            part.Inert = !areShown;
            part.FadeTo(areShown ? 1 : 0, how);
        }
    }

    private void Fill(Element row, params ReadOnlySpan<CarButton> buttons)
    {
        foreach (var button in buttons)
            row.Add(Object.Add(button).View);
    }
}
