using Movaria.Game.Driving;
using Movaria.Game.Driving.Controls;
using Movaria.Game.Driving.Keys;
using Movaria.Game.Hud.Controls;
using Movaria.Game.Hud.Gears;

namespace Movaria.Game.Hud;

// From the selector and the shift buttons to the transmission.
public abstract partial class UIInGameBase
{
    [Inject]
    private UiRoot _root = null!;

    private IDisposable? _slotEnforced;
    private bool _dragRaceCountdown,
        _dragRaceSteeringOverride;

    public GearBoxCursor GearBoxCursor { get; } = new();

    public UIManualGearbox ManualGearbox { get; } = new();

    /// <summary>The buttons never reach neutral or reverse.</summary>
    public static int ClampGearShifting(int forwardGearCount, int targetGear) => Math.Clamp(targetGear, 1, forwardGearCount);

    public bool HasManualGearbox() => CurrentControlScheme.ControlSchemeType == ControlSchemeType.ManualGearbox;

    /// <summary>Between the call to the start line and the start the car is in neutral, with its clutch open.</summary>
    internal bool IsHeldForStart => _dragRaceCountdown;

    internal bool IsInDragRace => _dragRaceSteeringOverride;

    /// <summary>Ends the hold before a start. Puts the selector on D, and keeps it there while <paramref name="state"/> is true.</summary>
    public void EnforceDriveMode(bool state)
    {
        SetCountdownToFalse();
        Enforce(GearType.Drive, state);
    }

    /// <summary>Holds the car before the start of a drag race. Whoever has a clutch may already put the first gear in.</summary>
    public void EnforceParkMode(bool state)
    {
        _dragRaceCountdown = true;
        if (HasManualGearbox())
        {
            ManualGearbox.SetReverseGearActive(false);
            ManualGearbox.ShiftToNeutral();
        }
        else
            EnforceDriveGearButton(state);
    }

    private void EnforceDriveGearButton(bool state)
    {
        if (state)
            Enforce(GearType.Parking, state);
        else
            _slotEnforced?.Dispose();
    }

    private void Enforce(GearType slot, bool isLocked)
    {
        _slotEnforced?.Dispose();
        if (HasManualGearbox())
            return;
        GearBoxCursor.ChangeDriveMode(GearBoxCursor.GearBox[slot]);
        if (isLocked)
            _slotEnforced = GearBoxCursor.Locked.Take(UntilDestroyed);
    }

    private void SetCountdownToFalse()
    {
        _dragRaceCountdown = false;
        if (CarControlButtonsPanel.HandBrakeToggle.IsOn)
            CarControlButtonsPanel.HandBrakeToggle.IsOn = false;
    }

    /// <summary>A drag race is driven straight ahead: neither wheel nor keys steer while <paramref name="state"/> is false.</summary>
    private void OnDragRaceLeftRightInputState(bool state)
    {
        _dragRaceSteeringOverride = !state;
        CurrentControlScheme.ShowSteering(state);
        if (HasManualGearbox())
            ManualGearbox.SetReverseGearActive(state);
        if (state)
            _dragRaceCountdown = false;
    }

    private void ListenToDragRaces()
    {
        Listen(Topics.DragRace.CAR_IN_PARKING, EnforceParkMode);
        Listen(Topics.DragRace.LEFT_RIGHT_INPUT_STATE, OnDragRaceLeftRightInputState);
        Listen(Topics.DragRace.SHOULD_DRIVE_MODE_BE_ENFORCED, EnforceDriveMode);
        Listen(Topics.DragRace.DRAG_RACE_ON_COUTDOWN_OVER, SetCountdownToFalse);
        Listen(Topics.DragRace.OPPONENT_DISCONNECTED, SetCountdownToFalse);
    }

    /// <summary>Drive with an automatic, neutral with a gear lever.</summary>
    public void ResetStartingGear()
    {
        if (Vehicle is { } car)
            SetUpGearbox(car);
    }

    private void SetUpGearbox(VehicleController car)
    {
        car.Transmission.SetManualGearbox(HasManualGearbox());
        if (HasManualGearbox())
            ManualGearbox.TakeOver(car);
        else
            GearBoxCursor.ChangeDriveMode(GearBoxCursor.GearBox[GearType.Drive]);
    }

    private void OnControlSchemeChanged(int scheme)
    {
        bool wasManual = HasManualGearbox();
        SettingsUpdateControl(scheme);
        if (Vehicle is not { } car)
            return;
        if (wasManual != HasManualGearbox())
            SetUpGearbox(car);
        else if (!wasManual && GearBoxCursor.CurrentGearBoxElement.IsInManual())
            GearBoxCursor.ChangeDriveMode(GearBoxCursor.GearBox[GearType.Drive]); // The car goes back to its automatic.
    }

    private void ChangeGear(GearBoxElement element)
    {
        if (Vehicle?.Transmission is not { } transmission)
            return;
        transmission.Type = element.IsInManual() ? TransmissionType.Manual : TransmissionType.Automatic;
        int gear = element.Type switch
        {
            GearType.Reverse => -1,
            GearType.Parking => 0,
            _ => Math.Max(1, transmission.Gear),
        };
        transmission.ShiftInto(gear, instant: true);
        CarControlButtonsPanel.HandBrakeToggle.IsOn = element.Type == GearType.Parking;
    }

    private void OnShifted(int from, int to)
    {
        if (!HasManualGearbox() && to > 0 && GearBoxCursor.CurrentGearBoxElement.Type is GearType.Parking or GearType.Reverse)
            GearBoxCursor.SyncToDriveModeVisualOnly();
    }

    /// <summary>Standing, the two buttons walk the selector through P, R, D and M; rolling, they shift by hand.</summary>
    private void ReadShiftButtons(VehicleController car)
    {
        int step = (_keys.WasPressed(DrivingAction.ShiftUp) ? 1 : 0) - (_keys.WasPressed(DrivingAction.ShiftDown) ? 1 : 0);
        if (step == 0)
            return;

        var cursor = GearBoxCursor;
        var slot = cursor.CurrentGearBoxElement;
        if (slot.IsInDrive() && cursor.IsCarMoving)
            cursor.Select(GearType.Manual);
        else if (!slot.IsInManual())
        {
            cursor.Step(step);
            return;
        }

        if (!cursor.CurrentGearBoxElement.IsInManual())
            return;
        _root.Play(UiCue.Click);
        car.Transmission.ShiftInto(ClampGearShifting(car.Transmission.ForwardGearCount, car.Transmission.Gear + step));
    }
}
