/*
 * Drives first in the automatic, then switches to the manual gearbox in the same car without
 * reopening the game. Actions go through PressOnPad, which adds the modifier for those on the
 * second layer, while sticks and triggers are set directly and keep their value until moved again.
 * Between the two halves it checks that a button with one meaning in menus and another on the road
 * does only one of them at a time.
 */
using Movaria.Game.Driving.Keys;
using Movaria.Game.FreeRide;
using Movaria.Game.Menus.Screens;
using Movaria.Game.Menus.SettingsScreens;
using Movaria.Game.Options;
using Movaria.Game.States;
using Movaria.Plays.Driving;
using static Movaria.Game.Driving.Keys.DrivingAction;

namespace Movaria.Plays.Hud;

/// <summary>A sports car at night with the gamepad alone, first with its automatic, then with clutch and gear stick.</summary>
internal sealed class DriveByPad : Play
{
    public override async Task Run(Player player)
    {
        await new FreeRideOpening { DayTime = DayTime.Night, Car = "fulmina" }.Open(player.Game);
        var hud = player.Hud;
        var car = hud.Vehicle!;
        await player.Wait(1);
        await player.PressOnPad(DrivingAction.Engine);
        await player.Until("the second layer starts the engine", () => car.Engine.IsRunning, atMost: 3);
        await player.PressOnPad(Lights);

        player.Move(PadAxis.LeftX, 0.1f);
        player.Move(PadAxis.RightTrigger, 0.45f);
        await player.Until("the trigger drives", () => car.SpeedKmh > 20, atMost: 8);
        // The trigger stands at 0.45 but may give only 0.2 to 0.4 of throttle, so its start is
        // softened. The stick at 0.1 counts as resting and must steer by exactly zero.
        player.Check("half a trigger is gentle, and a resting stick goes straight", car.Input is { Throttle: > 0.2f and < 0.4f, Steering: 0 });
        player.Move(PadAxis.RightTrigger, 0);
        await player.PressOnPad(ShiftUp);
        player.Check(
            "the button that goes back in menus does not pause",
            !PausePanel.Instance!.IsOpen && player.Game.Get<UiRoot>().Focus.Current is null
        );
        await player.Picture("automatic");

        await player.PressOnPad(Pause);
        player.Check("Start pauses", PausePanel.Instance.IsOpen);
        await player.Wait(0.4f);
        // Noted while paused, because the East button that closes the panel must not reach the
        // gearbox too. The wait after it gives a shift that comes late time to show.
        int gear = car.Transmission.Gear;
        await player.Press(PadButton.East);
        await player.Wait(0.4f);
        player.Check("the button that resumes does not shift", !PausePanel.Instance.IsOpen && car.Transmission.Gear == gear);

        player.Game.Get<SettingsEditor>().OnControlsSettingsChanged((int)ControlsType.ManualGearbox);
        player.Move(PadAxis.LeftTrigger, 1);
        // Under the manual gearbox the car has to end in gear 0, which the refused shift below
        // takes as its starting point.
        await player.Until("the car stops in neutral", () => car.SpeedKmh < 0.2f && car.Transmission.Gear == 0);
        player.Move(PadAxis.LeftTrigger, 0);
        await player.PressOnPad(ShiftUp);
        player.Check("no gear goes in without the clutch", car.Transmission.Gear == 0 && hud.Hints.ShownTextKey == "HINT_CLUTCH_FIRST");
        await player.Wait(0.4f);
        await player.Picture("clutch-first");

        for (int next = 1; next <= 2; next++)
        {
            // The clutch has to be down before the shift and is let go only after it. It is held
            // by its button directly, because PressOnPad would press and release it at once.
            player.Hold(DrivingBinding.Of(Clutch).Pad.Button!.Value);
            await player.PressOnPad(ShiftUp);
            player.Release(DrivingBinding.Of(Clutch).Pad.Button!.Value);
            player.Move(PadAxis.RightTrigger, 0.5f);
            // The speed asked for grows with the gear: above 15 km/h in first and above 30 in
            // second. That shows the gear drives the car and is not merely selected.
            await player.Until($"gear {next} pulls", () => car.Transmission.Gear == next && car.SpeedKmh > 15 * next, atMost: 6);
        }

        player.Move(PadAxis.RightTrigger, 0);
        // Stays held to the end, so that the picture shows the HUD as it is with the modifier
        // down.
        player.Hold(PadInput.Modifier);
        await player.Wait(0.4f);
        await player.Picture("second-layer");
    }
}
