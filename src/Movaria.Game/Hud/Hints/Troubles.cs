/*
 * Picks the one hint that matters most for a car that won't obey. Find first brings three timers
 * up to date from the car's state, then tests the troubles in order of urgency and returns the
 * first that applies: blocked engine, stuck or upturned, engine off, handbrake, neutral, limiter,
 * low fuel. The timers add up frame times, so Find should run once per frame, even when its answer
 * goes unused. FindNeutral touches no timer and can be asked alone, as DrivingHints does on a drag
 * strip.
 */
using Movaria.Game.Driving;
using Movaria.Game.Driving.Controls;
using Movaria.Game.Driving.Keys;
using Movaria.Game.Driving.Resources;
using Movaria.Game.Economy;
using Movaria.Game.Hud.Services;
using static Movaria.Game.Driving.Keys.DrivingAction;

namespace Movaria.Game.Hud.Hints;

/// <summary>Finds out why the car doesn't do what its driver wants, and which key helps.</summary>
internal sealed class Troubles(UIInGameBase hud)
{
    private const float StuckSeconds = 2.5f,
        RevvingSeconds = 1.5f,
        LowFuel = 0.15f,
        LowFuelSeconds = 8,
        StandingKmh = 2;

    /// <summary>
    /// These arrays are shared because HintLine.Show compares by reference: a new array in each
    /// frame would rebuild the line and undo its ticks.
    /// </summary>
    private static readonly Hint[] TankEmpty = [new("HINT_TANK_EMPTY", Service)],
        BatteryEmpty = [new("HINT_BATTERY_EMPTY", Service)],
        Broken = [new("HINT_BROKEN", Service)],
        Penniless = [new("HINT_GARAGE_IS_FREE", Pause)],
        FuelLow = [new("HINT_FUEL_LOW", Service)],
        BatteryLow = [new("HINT_BATTERY_LOW", Service)],
        EngineOff = [new("HINT_ENGINE_FIRST", DrivingAction.Engine)],
        Upturned = [new("ACTION_RESPAWN", Respawn)],
        Stuck = [new("HINT_BRAKE_REVERSE", Brake), new("ACTION_RESPAWN", Respawn)],
        StuckReversing = [new("ACTION_THROTTLE", Throttle), new("ACTION_RESPAWN", Respawn)],
        StuckInR = [new("ACTION_SELECT_DRIVE", SelectDrive), new("ACTION_RESPAWN", Respawn)],
        StuckInGear = [new("ACTION_GEAR_REVERSE", GearReverse), new("ACTION_RESPAWN", Respawn)],
        StuckInReverseGear = [new("ACTION_SHIFT_UP", Clutch, ShiftUp), new("ACTION_RESPAWN", Respawn)],
        Parked = [new("HINT_RELEASE_HANDBRAKE", Handbrake)],
        InNeutralOnStrip = [new("HINT_CLUTCH_FIRST", Clutch), new("HINT_FIRST_GEAR", ShiftUp)],
        InNeutral = [.. InNeutralOnStrip, new("ACTION_GEAR_REVERSE", ShiftDown)],
        GearTooHigh = [new("ACTION_SHIFT_DOWN", ShiftDown)],
        GearTooHighForClutch = [new("ACTION_SHIFT_DOWN", Clutch, ShiftDown)],
        AtLimiter = [new("ACTION_SHIFT_UP", ShiftUp), new("ACTION_SELECT_DRIVE", SelectDrive)];

    private float _stuckFor,
        _revvingFor,
        _lowOnFuelFor;

    /// <summary>Once in each frame; null while all is well.</summary>
    public Hint[]? Find(VehicleController car, float seconds)
    {
        // Stays null for a car without a FuelManager. Comparisons with null are false, so such a
        // car never counts as low, and a blocked engine leads to the repair hint.
        float? fuel = car.Get<FuelManager>()?.GetResourceValue();
        bool stands = car.SpeedKmh < StandingKmh,
            pushes = Pushes(car),
            isUpturned = car.Transform.Up.Y < 0.5f,
            isElectric = car.Spec.Engine.IsElectric,
            pushesInVain = pushes && car.IsFreeToPull;
        // One press of a shift button selects M, and not everybody meant it.
        bool forgetsToShift =
            !hud.Driver.HasManualGearbox && hud.Driver.Selector.Slot == GearType.Manual && car.Engine.Rpm > 0.93f * car.Engine.MaxRpm;
        // A single frame at 2 km/h or more starts the count again, so only an unbroken standstill
        // of over 2.5 seconds counts as stuck. An upturned car needs no throttle for it.
        _stuckFor = stands && (isUpturned || pushesInVain) ? _stuckFor + seconds : 0;
        _revvingFor = forgetsToShift ? _revvingFor + seconds : 0;
        _lowOnFuelFor = fuel < LowFuel ? _lowOnFuelFor + seconds : 0;

        if (car.Engine.IsBlocked)
            return fuel <= 0
                ? ServiceFor(CarRepairPanel.REFUEL_COST, isElectric ? BatteryEmpty : TankEmpty)
                : ServiceFor(CarRepairPanel.REPAIR_COST, Broken);
        // Comes before the engine and handbrake checks, so a car on its roof with the engine off
        // is told to respawn.
        if (_stuckFor > StuckSeconds)
            return isUpturned ? Upturned : WayOut(car.Transmission.Gear);
        if (pushes && !car.Engine.Ignition)
            return EngineOff;
        if (pushes && car.Input.Handbrake > 0 && (stands || hud.Driver.IsHandbrakePulled))
            return Parked;
        if (FindNeutral(car) is { } inNeutral)
            return inNeutral;
        if (_revvingFor > RevvingSeconds)
            return AtLimiter;
        // The count runs on past 8 seconds while fuel stays low, which silences the hint until
        // fuel is back at 0.15 or above and drops again.
        return _lowOnFuelFor is > 0 and < LowFuelSeconds
            ? isElectric
                ? BatteryLow
                : FuelLow
            : null;
    }

    /// <summary>Null unless the player presses the throttle while his gear stick is in neutral.</summary>
    public Hint[]? FindNeutral(VehicleController car) =>
        !hud.Driver.HasManualGearbox || car.Transmission.Gear != 0 || car.SpeedKmh > StandingKmh || !Pushes(car) ? null
        : hud.Driver.Lever.HasReverse ? InNeutral
        : InNeutralOnStrip;

    private static bool Pushes(VehicleController car) => car.Input.Throttle > 0.3f;

    /// <summary>The keys that take a stuck car the other way, or into a gear that is strong enough.</summary>
    private Hint[] WayOut(int gear) =>
        (hud.Driver.HasManualGearbox, gear) switch
        {
            (true, < 0) => StuckInReverseGear,
            (true, > 2) => GearTooHighForClutch,
            (true, _) => StuckInGear,
            (_, < 0) => hud.Driver.Pedals.AreSwapped ? StuckReversing : StuckInR,
            (_, > 2) => GearTooHigh,
            _ => Stuck,
        };

    /// <summary>
    /// Money equal to the cost is enough for the offer.
    /// </summary>
    private static Hint[] ServiceFor(int cost, Hint[] offer) => GameEconomyManager.Instance.GetMoney() < cost ? Penniless : offer;
}
