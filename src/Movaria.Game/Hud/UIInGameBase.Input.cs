using Movaria.Game.Driving;
using Movaria.Game.Driving.Controls;
using Movaria.Game.Driving.Keys;
using Movaria.Game.Hud.Controls;

namespace Movaria.Game.Hud;

// The car asks once per physics step. Keys, gamepad and the layout on the screen all answer; the one that is
// farthest from its rest counts.
public abstract partial class UIInGameBase
{
    private const float ReverseKmh = 20,
        LessonReverseKmh = 10;

    private readonly AutomaticPedals _pedals = new();
    private float _keySteering,
        _keyBrake,
        _throttleRamp;

    public ControlScheme CurrentControlScheme => OnScreenControls.Scheme;

    /// <summary>
    /// Whoever loses the keys in mid-drive, to a popup or a cutscene, must not roll on into a wall. Among others, where each
    /// panel comes in mid-drive, it would be an emergency stop: there the car only rolls out.
    /// </summary>
    private bool IsBrakingByForce => ForcefulBraking.Any || (_keys.IsTaken && Mode.PausesTime);

    internal AutomaticPedals Pedals => _pedals;

    private DrivingAction Going => _pedals.AreSwapped ? DrivingAction.Brake : DrivingAction.Throttle;
    private DrivingAction Stopping => _pedals.AreSwapped ? DrivingAction.Throttle : DrivingAction.Brake;

    /// <summary>While held, the throttle reads 0 and the brakes 1.</summary>
    public Holds ForcefulBraking { get; } = new();

    public float Steering()
    {
        if (_dragRaceSteeringOverride)
            return 0;

        float wanted = (_keys.IsDown(DrivingAction.SteerRight) ? 1 : 0) - (_keys.IsDown(DrivingAction.SteerLeft) ? 1 : 0);
        _keySteering = InputRamps.KeySteering(_keySteering, wanted, Time.Delta);
        float stick = _keys.Analog(DrivingAction.SteerRight) - _keys.Analog(DrivingAction.SteerLeft);
        return MathF.MaxMagnitude(MathF.MaxMagnitude(_keySteering, stick), CurrentControlScheme.StepSteering(Time.Delta));
    }

    public float Throttle()
    {
        if (Vehicle is not { } car || ForcefulBraking.Any || _keys.IsTaken)
            return _throttleRamp = 0;

        var (onOff, analog) = ReadPedal(Going, _keys.IsDown(Going) ? KeyThrottle(car) : 0);
        bool isGentle = CarControlButtonsPanel.DriveModeButton.IsNormalMode();
        _throttleRamp = isGentle ? InputRamps.Throttle(_throttleRamp, onOff, car.Engine.PeakPower, Time.Delta) : onOff;
        return MathF.Max(_throttleRamp, analog);
    }

    public float Brakes()
    {
        _keyBrake = InputRamps.KeyBrake(_keyBrake, _keys.IsDown(Stopping), Time.Delta);
        if (IsBrakingByForce)
            return 1;
        if (Vehicle is not { Engine.IsRunning: true })
            return 0;
        return PedalDepth(Stopping, _keyBrake);
    }

    public float Clutch() =>
        CurrentControlScheme.Clutch is not { } pedal ? 1
        : _dragRaceCountdown || _keys.IsDown(DrivingAction.Clutch) ? 0
        : 1 - pedal.Value;

    public float Handbrake() =>
        UIInGameHandbrakeInput.Resolve(_keys.IsDown(DrivingAction.Handbrake) ? 1 : 0, CarControlButtonsPanel.HandBrakeToggle.IsOn);

    public bool Horn() => CarControlButtonsPanel.IsHornButtonPressed;

    /// <summary>Never: the engine's button tells the engine itself.</summary>
    public bool EngineStartStop() => false;

    protected override void OnFixedStep()
    {
        // The pedals' keys are those for walking, too.
        if (IsOnFoot)
            return;

        if (Vehicle is not { } car || car.InputSource != this || HasManualGearbox())
        {
            _pedals.Reset();
            return;
        }

        _pedals.HoldingOnReverses = !Mode.JudgesDriving;
        var now = new PedalSituation(
            GearBoxCursor.CurrentGearBoxElement.Type,
            car.Speed,
            IsPressed(DrivingAction.Throttle),
            IsPressed(DrivingAction.Brake)
        );
        if (_pedals.Step(now, Time.Delta) is { } wanted && !GearBoxCursor.Locked.Any)
            GearBoxCursor.ChangeDriveMode(GearBoxCursor.GearBox[wanted]);
    }

    /// <summary>Backwards a key eases off by itself: nobody could park with the pedal on the floor.</summary>
    private static float KeyThrottle(VehicleController car) =>
        car.Transmission.Gear < 0 ? MathF.Max(0, 1 - car.SpeedKmh / (Mode.JudgesDriving ? LessonReverseKmh : ReverseKmh)) : 1;

    private bool IsPressed(DrivingAction pedal) => _keys.IsDown(pedal) || PedalDepth(pedal, key: 0) > 0.05f;

    private float PedalDepth(DrivingAction action, float key)
    {
        var (onOff, analog) = ReadPedal(action, key);
        return MathF.Max(onOff, analog);
    }

    /// <summary>A key is an on/off pedal and a trigger an analog one; the pedal on the screen is what the settings say.</summary>
    private (float OnOff, float Analog) ReadPedal(DrivingAction action, float key)
    {
        var pedal = action == DrivingAction.Throttle ? CurrentControlScheme.Acceleration : CurrentControlScheme.Brake;
        float trigger = _keys.Analog(action);
        return pedal.IsSlider ? (key, MathF.Max(trigger, pedal.Value)) : (MathF.Max(key, pedal.Value), trigger);
    }

    private void SettingsUpdateControl(int scheme)
    {
        OnScreenControls.Select((ControlSchemeType)scheme);
        CurrentControlScheme.ShowSteering(!_dragRaceSteeringOverride);
    }
}
