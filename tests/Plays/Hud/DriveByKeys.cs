/*
 * Drives one car through a whole outing by keyboard: off, rolling, reverse, forwards again, by
 * hand gear, to a stop and into park. The order matters, since many checks need the state left by
 * the step before, such as a car that still rolls when reverse is asked for. Keys go through the
 * DrivingAction table except where a certain key is meant. The last two steps test how the car
 * gets back on the road.
 */
using Movaria.Game.City;
using Movaria.Game.Driving;
using Movaria.Game.Driving.Controls;
using Movaria.Game.Driving.Keys;
using Movaria.Game.FreeRide;
using Movaria.Plays.Driving;
using static Movaria.Game.Driving.Keys.DrivingAction;

namespace Movaria.Plays.Hud;

/// <summary>A newcomer at the keyboard: off with W, back with S, and every switch of the car.</summary>
internal sealed class DriveByKeys : Play
{
    public override async Task Run(Player player)
    {
        await player.Open<FreeRideOpening>();
        var hud = player.Hud;
        var car = hud.Vehicle!;
        await player.Wait(1);
        await player.Picture("start");

        player.Hold(Throttle);
        // No key for engine, gear or handbrake has been pressed before this, so the throttle key
        // has to be enough by itself.
        await player.Until("W alone gets the car going", () => car.SpeedKmh > 35, atMost: 8);
        await player.Press(BlinkerRight);
        await player.Press(Lights);
        await player.Picture("driving");
        player.Release(Throttle);
        await player.Press(DrivingAction.CruiseControl);
        player.Check("the cruise control holds the speed", car.CruiseControl.IsOn);

        await player.Press(SelectReverse);
        // The car was let go above 35 km/h, so it is still moving; the forward gear must stay in
        // and the hint must give the reason.
        player.Check("a rolling car refuses reverse and says why", car.Transmission.Gear > 0 && hud.Hints.ShownTextKey == "HINT_STOP_FIRST");
        await player.Press(Map);
        await player.Wait(0.3f);
        await player.Press(Map);
        await player.Wait(0.3f);
        // Opening and closing the map is only a way to pass time and change the view; both the map
        // and the old hint must be gone afterwards.
        player.Check("a look at the map later it says so no more", !player.Sees("FullMap") && hud.Hints.ShownTextKey != "HINT_STOP_FIRST");
        player.Hold(Brake);
        // One key does both: held while the car rolls it brakes, and held on at a standstill it
        // backs up. A speed below -2 can only come from the second part.
        await player.Until("S stops the car and then reverses it", () => car.Speed < -2, atMost: 8);
        await player.Picture("reversing");
        player.Release(Brake);
        // A plain key instead of an action, because the Throttle action stands for the single key
        // in the table and this tests the arrow.
        player.Hold(Key.Up);
        await player.Until("the arrow up drives forwards again", () => car.Speed > 4, atMost: 8);
        player.Check("arrows move no focus", player.Game.Get<UiRoot>().Focus.Current is null);

        await player.Press(ShiftUp);
        // Leaves time for an automatic shift, so the check shows that the gear chosen by hand is
        // kept.
        await player.Wait(0.6f);
        player.Check("shifting by hand selects M and stays there", hud.Driver.Selector.Slot == GearType.Manual && car.Transmission.Gear > 1);
        player.Release(Key.Up);
        await player.Press(DriveMode);
        await player.Press(Wipers);
        await player.Press(Hazards);
        player.Check("hazard lights replace the indicator", car.Lights is { Hazard: true, Indicator: BlinkerState.None });
        for (int station = 0; station < 3; station++)
            await player.Press(Radio);
        // Three quick presses could stack three toasts; exactly one may be on the screen, so each
        // name has to replace the one before.
        player.Check("only the last of three stations is named", player.Shown().Count(element => element.Name == "Toast") == 1);
        await player.Picture("switches");

        player.Hold(Brake);
        // Park is selected only once the car is practically still, as a rolling car has refused a
        // change of direction above.
        await player.Until("the car stops", () => car.SpeedKmh < 0.5f);
        player.Release(Brake);
        await player.Press(SelectPark);
        await player.Press(DrivingAction.Engine);
        player.Check("P pulls the handbrake", hud.Driver.Selector.Slot == GearType.Parking && car.Input.Handbrake == 1);
        player.Check("lights and wipers go off with the engine", !car.Lights.IsLowBeamOn && car.Get<CarContainer>()!.CarState.WipersState.Value == 0);

        bool wasPutBack = false;
        // Subscribed before the key is pressed, so the event cannot be missed. Position would be a
        // poor sign, as the car may be put back close to where it stood.
        car.Teleported += () => wasPutBack = true;
        await player.Press(Respawn);
        await player.Wait(0.5f);
        await player.Picture("parked");
        await player.Until("R puts the car back on the road", () => wasPutBack, atMost: 4);

        float sea = CityMap.Instance.Places.WaterLevel;
        // Keeps X and Z and only sinks the car to 3 below the water level. With the sea at 10 it
        // starts at 7, and the wait ends once something has lifted it above 10.
        car.Teleport(Pose.At(car.Transform.Position with { Y = sea - 3 }));
        await player.Until("so does falling into the water", () => car.Transform.Position.Y > sea, atMost: 4);
    }
}
