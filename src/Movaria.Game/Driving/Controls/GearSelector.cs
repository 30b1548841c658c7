using Movaria.Game.Driving.Keys;

namespace Movaria.Game.Driving.Controls;

public enum GearType
{
    Reverse,
    Parking,
    Drive,
    Manual,
}

/// <summary>The automatic's selector, with P, R, D and M. Keys go the way of a drag on the screen.</summary>
public sealed class GearSelector
{
    private const float MAX_VEHICLE_GEAR_CHANGE_SPEED = 1;

    /// <summary>The order in which the selector passes them.</summary>
    private static readonly GearType[] Order = [GearType.Parking, GearType.Reverse, GearType.Drive, GearType.Manual];

    private readonly PlayerDriver _driver;
    private bool _isInReverse;

    internal GearSelector(PlayerDriver driver) => _driver = driver;

    /// <summary>Also in the middle of a drag, and when the slot stays the same.</summary>
    public event Action? Moved;

    public GearType Slot { get; private set; } = GearType.Drive;

    public bool IsCarMoving => _driver.Car is { } car && MathF.Abs(car.Speed) > MAX_VEHICLE_GEAR_CHANGE_SPEED;

    private bool IsLocked => _driver.StraightAhead.Any || _driver.AtStart.Any;

    /// <summary>Only a standing car may change its direction, and M is reached through D.</summary>
    public static bool Accepts(GearType current, GearType candidate, bool isCarMoving) =>
        candidate != current
        && current switch
        {
            GearType.Drive => candidate == GearType.Manual || !isCarMoving,
            GearType.Manual => candidate == GearType.Drive,
            _ => candidate != GearType.Manual && !isCarMoving,
        };

    /// <summary>By code: at any speed, and in spite of a lock.</summary>
    public void Put(GearType slot)
    {
        Take(slot);
        EndDrag();
    }

    /// <summary>A whole drag to one slot, through D where the gate leads that way.</summary>
    public void Select(GearType slot)
    {
        bool leavesOrEntersManual = (Slot == GearType.Manual) != (slot == GearType.Manual);
        if (leavesOrEntersManual && !IsCarMoving)
            Drag(GearType.Drive);
        Drag(slot);
        if (Slot == slot)
            EndDrag();
        else if (!IsLocked)
            _driver.Refuse("HINT_STOP_FIRST", DrivingAction.Brake);
    }

    public void Drag(GearType slot)
    {
        if (IsLocked || !Accepts(Slot, slot, IsCarMoving))
            return;

        _driver.Sound(UiCue.Toggle);
        Take(slot);
    }

    public void EndDrag()
    {
        if (Slot == GearType.Reverse && !_isInReverse)
            _driver.TellOfReverse();
        _isInReverse = Slot == GearType.Reverse;
    }

    /// <summary>What the pedals ask for; a locked selector stays.</summary>
    internal void Obey(GearType? slot)
    {
        if (slot is { } wanted && !IsLocked)
            Put(wanted);
    }

    /// <summary>Follows a car that has gone into a forward gear by itself.</summary>
    internal void Follow(int gear)
    {
        if (gear <= 0 || Slot is not (GearType.Parking or GearType.Reverse))
            return;

        Slot = GearType.Drive;
        _isInReverse = false;
        Moved?.Invoke();
    }

    internal void ReadKeys(DrivingKeys keys, VehicleController car)
    {
        if (keys.WasPressed(DrivingAction.SelectPark))
            Select(GearType.Parking);
        if (keys.WasPressed(DrivingAction.SelectReverse))
            Select(GearType.Reverse);
        if (keys.WasPressed(DrivingAction.SelectDrive))
            Select(GearType.Drive);
        if (keys.WasPressed(DrivingAction.SelectManual))
            Select(GearType.Manual);

        int step = (keys.WasPressed(DrivingAction.ShiftUp) ? 1 : 0) - (keys.WasPressed(DrivingAction.ShiftDown) ? 1 : 0);
        if (step != 0)
            Shift(car, step);
    }

    /// <summary>Standing, the two buttons walk the selector through P, R, D and M; rolling, they shift by hand.</summary>
    private void Shift(VehicleController car, int step)
    {
        if (Slot == GearType.Drive && IsCarMoving)
            Select(GearType.Manual);
        else if (Slot != GearType.Manual)
        {
            int place = Array.IndexOf(Order, Slot) + step;
            if (place >= 0 && place < Order.Length)
                Select(Order[place]);
            return;
        }

        if (Slot != GearType.Manual)
            return;

        _driver.Sound(UiCue.Click);
        // The buttons never reach neutral or reverse.
        car.Transmission.ShiftInto(Math.Clamp(car.Transmission.Gear + step, 1, car.Transmission.ForwardGearCount));
    }

    private void Take(GearType slot)
    {
        Slot = slot;
        Moved?.Invoke();
        if (_driver.Car?.Transmission is not { } transmission)
            return;

        transmission.Type = slot == GearType.Manual ? TransmissionType.Manual : TransmissionType.Automatic;
        int gear = slot switch
        {
            GearType.Reverse => -1,
            GearType.Parking => 0,
            _ => Math.Max(1, transmission.Gear),
        };
        transmission.ShiftInto(gear, instant: true);
        _driver.IsHandbrakePulled = slot == GearType.Parking;
    }
}
