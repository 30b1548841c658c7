using Movaria.Game.Driving.Keys;
using Movaria.Game.Options;
using Movaria.Game.States;

namespace Movaria.Game.Driving.Controls;

/// <summary>
/// The player at the wheel of his car. Keys, gamepad and the layout on the screen all answer; the one that is farthest
/// from its rest counts. It needs no HUD, which only shows it. This part knows car and layout, the others answer the car's
/// questions and work its switches.
/// </summary>
public sealed partial class PlayerDriver : Component, IDrivingInput
{
    [Inject]
    private DrivingKeys _keys = null!;

    [Inject]
    private UiRoot _root = null!;
    private VehicleController? _car;

    public PlayerDriver()
    {
        (Selector, Lever) = (new GearSelector(this), new GearLever(this));
        StraightAhead.Changed += isHeld => Layout.ShowSteering(!isHeld);
        AtStart.Changed += WaitAtStart;
    }

    /// <summary>Another layout, or the same with other settings.</summary>
    public event Action? LayoutChanged;

    /// <summary>Something else must be done first: the key of a text that says so, and what to press.</summary>
    public event Action<string, DrivingAction>? Refused;

    /// <summary>None before the first one, and while a restart replaces it.</summary>
    public VehicleController? Car => _car.Alive;

    public GearSelector Selector { get; }

    public GearLever Lever { get; }

    internal AutomaticPedals Pedals { get; } = new();

    /// <summary>The controls on the screen. They work also while they are out of sight.</summary>
    public ControlScheme Layout { get; private set; } = new(ControlSchemeType.SteeringWheel);

    public bool HasManualGearbox => Layout.ControlSchemeType == ControlSchemeType.ManualGearbox;

    /// <summary>While held, the throttle reads 0 and the brakes 1.</summary>
    public Holds ForcefulBraking { get; } = new();

    /// <summary>While held, nothing steers and nobody shifts into reverse, as on a drag strip.</summary>
    public Holds StraightAhead { get; } = new();

    /// <summary>While held, the car waits for a start: in P, or in neutral with the clutch down. Then it is in D.</summary>
    public Holds AtStart { get; } = new();

    /// <summary>The handbrake stays on by itself. Its key brakes only while it is held.</summary>
    public bool IsHandbrakePulled { get; set; }

    internal bool IsClutchPressed => AtStart.Any || _keys.IsDown(DrivingAction.Clutch) || Layout.Clutch is { Value: > 0 };

    private static Settings Settings => SettingsManager.Instance.GetCurrentSettings();

    private static BaseGameState Mode => GameStateManager.Instance.CurrentState!;

    public void Take(VehicleController car)
    {
        Leave();
        _car = car;
        car.InputSource = this;
        car.Transmission.Shifted += OnShifted;
        Pedals.Reset();
        Choose(Settings.Controls);
        ResetStartingGear();
    }

    /// <summary>Drive with an automatic, or P before a start; neutral with a gear lever.</summary>
    public void ResetStartingGear()
    {
        if (Car is not { } car)
            return;

        car.Transmission.SetManualGearbox(HasManualGearbox);
        if (HasManualGearbox)
            Lever.ShiftToNeutral();
        else
            Selector.Put(AtStart.Any ? GearType.Parking : GearType.Drive);
    }

    internal void Refuse(string textKey, DrivingAction first) => Refused?.Invoke(textKey, first);

    internal void Sound(UiCue cue) => _root.Play(cue);

    internal void TellOfReverse() => Publish(Topics.Car.CAR_IN_REVERSE);

    protected override void OnCreated()
    {
        Listen(Topics.Level.BEFORE_CAR_SPAWN, LetGo);
        Listen(Topics.Level.HOT_RELOAD_RESET_UI, BeginAnew);
        Listen(Topics.Car.UPDATE_DRIVE_MODE, ChooseDriveMode);
        Listen(Topics.Settings.CONTROLLER_SCHEME, OnControlSchemeChanged);
        Listen(Topics.Settings.WHEEL_SENSITIVITY, ApplySettings);
        Listen(Topics.Settings.SLIDER_PEDAL_CHANGED, ApplySettings);
    }

    protected override void OnStarted() => Choose(Settings.Controls);

    protected override void OnFrame()
    {
        if (Car is not { IsAwake: true } car)
            return;

        if (HasManualGearbox)
            Lever.ReadKeys(_keys, car);
        else
            Selector.ReadKeys(_keys, car);
        WorkSwitches(car);
    }

    protected override void OnDestroyed() => Leave();

    private void Leave()
    {
        if (Car is not { } car)
            return;

        car.Transmission.Shifted -= OnShifted;
        if (car.InputSource == this)
            car.InputSource = null;
    }

    private void LetGo()
    {
        IsHandbrakePulled = Switches.SeatbeltOn = false;
        Switches.ToggleBlinkersOff(raiseEvent: true);
        Layout.Reset();
    }

    private void ChooseDriveMode(int index) => Car?.DriveModes.Index = index;

    private void BeginAnew()
    {
        if (Car is not { } car)
            return;

        (car.DriveModes.Index, IsHandbrakePulled) = (0, false);
        Pedals.Reset();
        ResetStartingGear();
    }

    private void OnShifted(int from, int to)
    {
        if (HasManualGearbox)
            Lever.Follow(to);
        else
            Selector.Follow(to);
    }

    private void WaitAtStart(bool isHeld)
    {
        IsHandbrakePulled = false;
        // With a manual gearbox the player may have put it into gear while he waited, and sets off in that gear.
        if (isHeld || !HasManualGearbox)
            ResetStartingGear();
    }

    private void OnControlSchemeChanged(int scheme)
    {
        bool wasManual = HasManualGearbox;
        Choose(scheme);
        if (wasManual != HasManualGearbox)
            ResetStartingGear();
        else if (!wasManual && Selector.Slot == GearType.Manual && Car is not null)
            Selector.Put(GearType.Drive); // The car goes back to its automatic.
    }

    /// <summary>A value that is no layout keeps the current one.</summary>
    private void Choose(int scheme)
    {
        var type = (ControlSchemeType)scheme;
        if (Enum.IsDefined(type) && type != Layout.ControlSchemeType)
        {
            Layout.RemoveFromParent();
            Layout = new ControlScheme(type);
        }

        Layout.ShowSteering(!StraightAhead.Any);
        ApplySettings();
        LayoutChanged?.Invoke();
    }

    private void ApplySettings() => ApplySettings(Settings.SliderPedal);

    private void ApplySettings(int sliderPedal)
    {
        _gain = InputRamps.Gain(Settings.Sensitivity);
        Layout.Apply(pedalsAreSliders: sliderPedal == 0, Settings.Sensitivity);
    }
}
