using Movaria.Game.Core;
using Movaria.Game.Driving;
using Movaria.Game.Driving.Keys;
using Movaria.Game.Online;

namespace Movaria.Game.Hud.Gears;

/// <summary>The gearbox with a clutch pedal: neutral is free at any time, every other gear needs the clutch.</summary>
public sealed class UIManualGearbox : HudPart
{
    private const int KeyedGears = 6;

    [Inject]
    private UiRoot _root = null!;

    private bool _hasReverse = true;

    public UIManualGearbox() => Gate = new GearGate(this);

    public GearGate Gate { get; }

    /// <summary>Where the stick is. In a drag, the car gets this gear when the stick is let go.</summary>
    public int SelectedGear { get; private set; }

    private bool IsClutchPressed => Hud.IsHeldForStart || Keys.IsDown(DrivingAction.Clutch) || Hud.CurrentControlScheme.Clutch is { Value: > 0 };

    public static string GetGearText(int gear, bool isElectric = false) => Figures.OfGear(gear, isElectric);

    public void ShiftToNeutral()
    {
        SelectedGear = 0;
        ShiftGear(instant: true);
    }

    /// <summary>Nobody needs reverse in a drag race; neither stick nor keys find it then.</summary>
    public void SetReverseGearActive(bool active)
    {
        _hasReverse = active;
        Gate.Invalidate();
    }

    internal void TakeOver(VehicleController car)
    {
        Gate.SetForwardGears(car.Transmission.ForwardGearCount);
        ShiftToNeutral();
    }

    internal bool HasReverse => _hasReverse;

    /// <returns>Whether the stick may be in that gear now.</returns>
    internal bool TrySelect(int gear)
    {
        if (gear < 0 && !_hasReverse)
            return false;

        if (gear != SelectedGear && gear != 0 && !IsClutchPressed)
        {
            Hud.Hints.Explain("HINT_CLUTCH_FIRST", DrivingAction.Clutch);
            return false;
        }

        SelectedGear = gear;
        return true;
    }

    internal void ShiftSelected()
    {
        _root.Play(UiCue.Toggle);
        ShiftGear(instant: false);
    }

    protected override void OnCreated() => Hud.Layout.Gears.Add(Gate);

    protected override void OnFrame(VehicleController car)
    {
        if (Hud.HasManualGearbox() && GearByKey() is { } gear && gear >= -1 && gear <= car.Transmission.ForwardGearCount && TrySelect(gear))
            ShiftSelected();
    }

    private int? GearByKey()
    {
        for (int gear = 1; gear <= KeyedGears; gear++)
        {
            if (Keys.WasPressed(DrivingAction.Gear1 + (gear - 1)))
                return gear;
        }

        return Keys.WasPressed(DrivingAction.GearNeutral) ? 0
            : Keys.WasPressed(DrivingAction.GearReverse) ? -1
            : Keys.WasPressed(DrivingAction.ShiftUp) ? SelectedGear + 1
            : Keys.WasPressed(DrivingAction.ShiftDown) ? SelectedGear - 1
            : null;
    }

    private void ShiftGear(bool instant)
    {
        Gate.RestIn(SelectedGear);
        if (Hud.Vehicle is not { } car)
        {
            Log.Info("Vehicle controller is null");
            return;
        }

        bool goesIntoReverse = SelectedGear < 0 && car.Transmission.Gear >= 0;
        car.Transmission.ShiftInto(SelectedGear, instant);
        if (!goesIntoReverse)
            return;

        Publish(Topics.Car.CAR_IN_REVERSE);
        AnalyticsEventsHandler.LogReverseModeEvent();
    }
}
