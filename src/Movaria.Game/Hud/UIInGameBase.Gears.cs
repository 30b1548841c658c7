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

    private IDisposable? _driveEnforced;

    public GearBoxCursor GearBoxCursor { get; } = new();

    public UIManualGearbox ManualGearbox { get; } = new();

    /// <summary>The buttons never reach neutral or reverse.</summary>
    public static int ClampGearShifting(int forwardGearCount, int targetGear) => Math.Clamp(targetGear, 1, forwardGearCount);

    public bool HasManualGearbox() => CurrentControlScheme.ControlSchemeType == ControlSchemeType.ManualGearbox;

    /// <summary>Puts the selector on D, and keeps it there while <paramref name="state"/> is true.</summary>
    public void EnforceDriveMode(bool state)
    {
        _driveEnforced?.Dispose();
        if (HasManualGearbox())
            return;
        GearBoxCursor.ChangeDriveMode(GearBoxCursor.GearBox[GearType.Drive]);
        if (state)
            _driveEnforced = GearBoxCursor.Locked.Take(UntilDestroyed);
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
