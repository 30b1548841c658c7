using Movaria.Game.Driving.Keys;

namespace Movaria.Game.Driving.Controls;

/// <summary>The lever of a gearbox with a clutch pedal: neutral is free at any time, every other gear needs the clutch.</summary>
public sealed class GearLever
{
    private const int KeyedGears = 6;

    private readonly PlayerDriver _driver;

    internal GearLever(PlayerDriver driver) => _driver = driver;

    /// <summary>The lever rests in its gear.</summary>
    public event Action? Shifted;

    /// <summary>Where the lever is. In a drag, the car gets this gear when the lever is let go.</summary>
    public int Gear { get; private set; }

    /// <summary>False while the car may only go straight ahead: then neither the lever nor the keys find reverse.</summary>
    public bool HasReverse => !_driver.StraightAhead.Any;

    /// <returns>Whether the lever may be in that gear now.</returns>
    public bool TrySelect(int gear)
    {
        if (gear < 0 && !HasReverse)
            return false;

        if (gear != Gear && gear != 0 && !_driver.IsClutchPressed)
        {
            _driver.Refuse("HINT_CLUTCH_FIRST", DrivingAction.Clutch);
            return false;
        }

        Gear = gear;
        return true;
    }

    public void ShiftSelected()
    {
        _driver.Sound(UiCue.Toggle);
        Shift(instant: false);
    }

    public void ShiftToNeutral()
    {
        Gear = 0;
        Shift(instant: true);
    }

    /// <summary>Follows a car that got another gear without its driver, as when it is put back on the road.</summary>
    internal void Follow(int gear)
    {
        if (gear == Gear)
            return;

        Gear = gear;
        Shifted?.Invoke();
    }

    internal void ReadKeys(DrivingKeys keys, VehicleController car)
    {
        if (GearByKey(keys) is { } gear && gear >= -1 && gear <= car.Transmission.ForwardGearCount && TrySelect(gear))
            ShiftSelected();
    }

    private int? GearByKey(DrivingKeys keys)
    {
        for (int gear = 1; gear <= KeyedGears; gear++)
        {
            if (keys.WasPressed(DrivingAction.Gear1 + (gear - 1)))
                return gear;
        }

        return keys.WasPressed(DrivingAction.GearNeutral) ? 0
            : keys.WasPressed(DrivingAction.GearReverse) ? -1
            : keys.WasPressed(DrivingAction.ShiftUp) ? Gear + 1
            : keys.WasPressed(DrivingAction.ShiftDown) ? Gear - 1
            : null;
    }

    private void Shift(bool instant)
    {
        Shifted?.Invoke();
        if (_driver.Car is not { } car)
            return;

        bool goesIntoReverse = Gear < 0 && car.Transmission.Gear >= 0;
        car.Transmission.ShiftInto(Gear, instant);
        if (goesIntoReverse)
            _driver.TellOfReverse();
    }
}
