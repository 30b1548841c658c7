/*
 * Tries three layouts of the on-screen controls in turn: arrows and pedals, steering wheel, and
 * manual gearbox. Clicks and drags go through the player, while fingers and held mouse buttons are
 * handed to the input module with Later. Fingers keep their number and stay down until lifted, and
 * several checks rest on that. The layout is changed through the settings in mid-drive, so
 * elements looked up by name are found again where they are needed afterwards.
 */
using Movaria.Game.Driving.Keys;
using Movaria.Game.FreeRide;
using Movaria.Game.Menus.Screens;
using Movaria.Game.Menus.SettingsScreens;
using Movaria.Game.Options;
using Movaria.Game.Options.Quality;
using Movaria.Game.States;
using Movaria.Plays.Driving;

namespace Movaria.Plays.Hud;

/// <summary>The controls on the screen, in each layout, by mouse and by two fingers at once.</summary>
internal sealed class DriveByMouse : Play
{
    public override async Task Run(Player player)
    {
        await new FreeRideOpening { DayTime = DayTime.Day }.Open(player.Game);
        var hud = player.Hud;
        var car = hud.Vehicle!;
        var settings = player.Game.Get<SettingsEditor>();
        var input = player.Game.Get<InputModule>();
        await player.PointAt(new Vector2(600, 300));
        await player.Wait(0.3f);
        await player.Click("OnScreenControlsButton");
        await player.Click("EngineButton");
        await player.Click("HandbrakeButton");
        await player.Until("a click leaves the handbrake pulled", () => car.Engine.IsRunning && car.Input.Handbrake == 1, atMost: 3);

        var selector = hud.GearBoxCursor.GearBox;
        // Places are shares of the selector's size. The drag goes up the column at 0.28 from 0.8
        // to 0.5, where R is, and the next drag goes the same way back.
        await player.Drag(player.PlaceIn(selector, 0.28f, 0.8f), player.PlaceIn(selector, 0.28f, 0.5f));
        player.Check("a drag to R selects reverse and releases the handbrake", car.Transmission.Gear == -1 && car.Input.Handbrake == 0);
        await player.Drag(player.PlaceIn(selector, 0.28f, 0.5f), player.PlaceIn(selector, 0.28f, 0.8f));

        var pedal = player.PlaceIn(player.Find("AccelerationPedal")!, y: 0.6f);
        var arrow = player.PlaceIn(player.Find("LeftArrow")!);
        input.Later(() => input.FingerDown(1, pedal));
        await player.Until("the pedal drives", () => car.SpeedKmh > 8, atMost: 6);
        input.Later(() => input.FingerDown(2, arrow));
        await player.Wait(0.15f);
        // Negative steering is left. The throttle has a range because the finger rests at 0.6 of
        // the pedal's height, which is to give part of the gas and not all of it.
        player.Check("a second finger steers meanwhile", car.Input is { Steering: < -0.1f, Throttle: > 0.4f and < 0.7f });
        await player.Picture("arrows");

        input.Later(() => input.FingerDown(3, default));
        // Fingers 1 and 2 are still on the pedal and the arrow, so this one is the fourth.
        input.Later(() => input.FingerDown(4, default));
        await player.Until("four fingers show the statistics", () => player.Sees("Statistics"), atMost: 1);
        input.Later(() => input.FingerUp(4, default));
        await player.Wait(0.1f);
        // Makes four fingers again while three have stayed down. If that counted as a new gesture,
        // it would switch the statistics off and the check below would fail.
        input.Later(() => input.FingerDown(4, default));
        await player.Wait(0.2f);
        player.Check("once until all of them are lifted", player.Sees("Statistics"));
        await player.Press(StatsController.ToggleKey);

        settings.OnControlsSettingsChanged((int)ControlsType.SteeringWheelLeft);
        await player.Wait(0.1f);
        // Nobody has lifted the fingers from pedal and arrow; the change itself has to bring
        // steering and throttle to zero.
        player.Check("a change of layout lets go of everything", car.Input is { Steering: 0, Throttle: 0 });
        // Stands in for lifting the fingers one by one, before the mouse takes hold of the wheel.
        input.Later(input.FocusLost);
        var wheel = player.Find("SteeringWheel")!;
        await player.PointAt(player.PlaceIn(wheel, 0.5f, 0.1f));
        input.Later(() => input.MouseDown(PointerButton.Primary));
        await player.PointAt(player.PlaceIn(wheel, 0.78f, 0.22f));
        // Seen from the middle at 0.5, 0.5 the mouse goes from (0, -0.4) to (0.28, -0.28), which
        // is 45 degrees. A steering of 0.25 for it means that full lock lies at 180 degrees.
        player.Check("an eighth of a turn is a quarter of the lock", MathF.Abs(car.Input.Steering - 0.25f) < 0.02f);
        await player.Picture("wheel");
        input.Later(() => input.MouseUp(PointerButton.Primary));
        await player.Until("the wheel swings back", () => car.Input.Steering == 0, atMost: 2);

        settings.OnControlsSettingsChanged((int)ControlsType.ManualGearbox);
        await player.Wait(0.2f);
        var gate = hud.ManualGearbox.Gate;
        await player.Drag(PlaceOf(0), PlaceOf(2));
        player.Check("the gate refuses a gear without the clutch", car.Transmission.Gear == 0);
        player.Hold(DrivingAction.Clutch);
        // Can start from neutral again because the refused drag left the gear at 0; the held
        // clutch is the only difference between the two.
        await player.Drag(PlaceOf(0), PlaceOf(2));
        player.Check("and takes it with the clutch", car.Transmission.Gear == 2);
        await player.Wait(0.3f);
        await player.Picture("gate");

        // Looked up again, since the layout has changed twice since the first time.
        pedal = player.PlaceIn(player.Find("AccelerationPedal")!, y: 0.6f);
        input.Later(() => input.FingerDown(1, pedal));
        await player.Until("the pedal gives gas", () => car.Input.Throttle > 0, atMost: 1);
        await player.Click("PauseButton");
        player.Check("the pause button pauses", PausePanel.Instance!.IsOpen);
        await player.Click("Resume");
        await player.Until("the drive goes on", () => !player.Game.Get<DrivingKeys>().IsSilent, atMost: 2);
        await player.Wait(0.2f);
        // Finger 1 was put down before the pause and gets no FingerUp, so a throttle read from its
        // mere position would be above zero here.
        player.Check("a finger that never left the pedal has to press it again", car.Input.Throttle == 0);

        // Turns the gate's own coordinates into the shares that PlaceIn takes: X 30 in a gate 120
        // wide becomes 0.25.
        Vector2 PlaceOf(int gear) => player.PlaceIn(gate, gate.PlaceOf(gear).X / gate.Width, gate.PlaceOf(gear).Y / gate.Height);
    }
}
