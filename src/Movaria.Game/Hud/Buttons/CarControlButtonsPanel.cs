using Movaria.Game.Cameras;
using Movaria.Game.Driving;
using Movaria.Game.Hud.Keys;

namespace Movaria.Game.Hud.Buttons;

/// <summary>
/// The row of the car's switches. For who drives by keys it keeps out of sight, and comes when it is wanted: at a move
/// of the mouse, with the gamepad's second layer, or in a standing car while the keys are being learnt.
/// </summary>
public sealed class CarControlButtonsPanel : HudPart
{
    private const float ShownAfterPointer = 3;

    [Inject]
    private Devices _devices;

    private readonly Row _stalk = new Row(Space.Xs).Named("Stalk"),
        _switches = new(Space.Xs);
    private readonly HudButton _pause = new(DrivingAction.Pause, Symbol.Pause),
        _onScreenControls = new(DrivingAction.OnScreenControls, Symbol.Steering);
    private readonly HornButton _horn = new();
    private double _pointerMovedAt = double.MinValue;
    private bool _isShown = true;

    public Row View { get; } = new Row(12).Named("CarButtons");

    public BlinkerToggle LeftBlinkerToggle { get; } = new(BlinkerState.Left);

    public BlinkerToggle RightBlinkerToggle { get; } = new(BlinkerState.Right);

    public SeatBeltToggle SeatBelt { get; } = new();

    public HandBrakeToggle HandBrakeToggle { get; } = new();

    public DriveModeButton DriveModeButton { get; } = new();

    public ChangeCameraToggle ChangeCameraToggle { get; } = new();

    public RespawnCarButton RespawnCarButton { get; } = new();

    public RepairButtonPulsating RepairButton { get; } = new();

    public bool IsHornButtonPressed => _horn.IsPressed;

    private bool AsksForAttention => SeatBelt.IsReminding || RepairButton.View.AsksForAttention || LeftBlinkerToggle.View.AsksForAttention;

    public void SubscribeToOnCycleCameras(Action cycle) => ChangeCameraToggle.OnCycleCamera += cycle;

    public void UpdateCameraButton(CameraMode mode) => ChangeCameraToggle.UpdateStateFromMode(mode);

    /// <summary>Before a new car. All other switches are the car's own and go with it.</summary>
    public void Reset() => UIInGameBase.VehicleManager.SeatbeltOn = HandBrakeToggle.IsOn = false;

    /// <summary>With a wheel on the screen, indicators and horn stand next to it, and larger.</summary>
    internal void Arrange(bool hasStalk)
    {
        (hasStalk ? Hud.Layout.Stalk : View).Insert(0, _stalk);
        foreach (var button in _stalk.Children)
            button.Size(hasStalk ? 60 : 38, hasStalk ? 52 : 48);
    }

    protected override void OnCreated()
    {
        Fill(_stalk, LeftBlinkerToggle, _horn, RightBlinkerToggle);
        Fill(_switches, new EngineStateToggle(), SeatBelt, HandBrakeToggle, new LightsToggle(), new FlashButton());
        Fill(
            _switches,
            new DashboardHazardToggle(),
            new WipersToggle(),
            new DashBoardCruiseControlToggle(),
            DriveModeButton,
            new LookLeftRightButton()
        );
        View.Add(_switches);
        Hud.Layout.Bottom.Add(View);

        var corner = Hud.Layout.Corner;
        Fill(corner, RepairButton, RespawnCarButton, new RadioButton(), ChangeCameraToggle);
        corner.Holding(_onScreenControls, _pause);
    }

    protected override void OnFrame(VehicleController car)
    {
        if (_devices.PointerMove != default)
            _pointerMovedAt = Time.RealNow;
        bool isWanted =
            Hud.OnScreenControls.AreShown
            || (Hud.Hints.AreTeaching && car.SpeedKmh < (_isShown ? 15 : 1))
            || Keys.IsModifierDown
            || Time.RealNow - _pointerMovedAt < ShownAfterPointer
            || !car.Engine.Ignition
            || AsksForAttention;
        if (isWanted != _isShown)
        {
            _isShown = isWanted;
            Hud.Hints.MoveDownBy(_isShown ? 0 : View.Bounds.Height + Space.S);
            Fade(View);
            Fade(Hud.Layout.Corner);
            Fade(Hud.GearBoxCursor.GearBox);
        }

        _pause.Show(null);
        _onScreenControls.Show(Hud.OnScreenControls.AreShown ? Palette.Signal : null);
    }

    private void Fade(Element part)
    {
        part.Inert = !_isShown;
        part.FadeTo(_isShown ? 1 : 0, _isShown ? Tempo.Quick : Tempo.Slow);
    }

    private void Fill(Element row, params ReadOnlySpan<CarButton> buttons)
    {
        foreach (var button in buttons)
            row.Add(Object.Add(button).View);
    }
}
