/*
 * Tries the cockpit of one car in a single ride: lamps, wheel and wipers first, then the look to
 * the sides, then reverse gear from the seat and from outside. The steps build on each other: the
 * wipers switched on for the lamps are still running when their sweep is awaited, and reverse is
 * still selected when the chase view is checked.
 */
using Movaria.Game.Cameras;
using Movaria.Game.Cameras.Mirrors;
using Movaria.Game.Cockpit;
using Movaria.Game.Driving;
using Movaria.Game.Driving.Keys;
using Movaria.Game.States;
using Movaria.Plays.Driving;

namespace Movaria.Plays.Cameras;

/// <summary>From the driver's seat: gauges, lamps, wipers, a look to both sides, and the reverse camera.</summary>
internal sealed class InTheCockpit : Play
{
    public override async Task Run(Player player)
    {
        await player.SetOff("tumble", DayTime.Day);
        var car = player.Car.Object;
        var lamps = car.GetInChildren<DashboardElementsContainer>()!.DashboardLights;
        await player.Picture("from-behind");
        await player.ChangeView(CameraMode.Interior);
        await player.DriveAround(seconds: 5);
        await player.Picture("driving");
        await player.Stop();

        await Press(DrivingAction.Lights, DrivingAction.Wipers, DrivingAction.Hazards, DrivingAction.SeatBelt);
        // The lamps flash, so both have to be caught lit at the same moment; a single check could
        // fall into the dark half.
        await player.Until("both indicator lamps flash", () => lamps.LeftBlinker.IsLit && lamps.RightBlinker.IsLit, atMost: 2);
        player.Check("lamps tell of lights, wipers and hazard", lamps.LightsShort.IsLit && lamps.Wipers.IsLit && lamps.HazardLights.IsLit);
        player.Work(steering: 0.6f, throttle: 0, brake: 0);
        await player.Until("the wheel turns right", () => car.GetInChildren<SteeringWheelController>()!.Angle > 40, atMost: 2);
        await player.Until("the wipers sweep", () => car.GetInChildren<WipersController>()!.Wiper.Angle is > 55 and < 70, atMost: 3);
        await player.Picture("lamps-and-wipers");
        player.Work(0, 0, 0);

        await Press(DrivingAction.Wipers, DrivingAction.Wipers, DrivingAction.LookLeftRight);
        // One press looks left and then right by itself, so the two pictures are timed about 0.7 s
        // and 1.7 s after it.
        await player.Wait(0.7f);
        await player.Picture("looking-left");
        await player.Wait(1);
        await player.Picture("looking-right");
        await player.Wait(1.5f);

        await Press(DrivingAction.SelectReverse);
        await player.Until("the screen shows what is behind", () => car.GetInChildren<HeadUnit>()!.ShowsReverseView, atMost: 2);
        await player.Picture("reversing");
        await player.ChangeView(CameraMode.Exterior);
        await player.Wait(0.5f);
        player.Check(
            "the chase view looks backwards",
            Vector3.Dot(CameraData.Instance.CurrentCamera!.Transform.Forward, car.Transform.Forward) < -0.9f
        );
        // The pictures drawn by the manually updated cameras are summed before and after a picture
        // from outside. An equal sum means that none of them has drawn in between.
        int pictures = car.GetAllInChildren<ManualCameraUpdate>().Sum(camera => camera.Pictures);
        await player.Picture("reversing-outside");
        player.Check("from outside no mirror is drawn", car.GetAllInChildren<ManualCameraUpdate>().Sum(camera => camera.Pictures) == pictures);

        async Task Press(params DrivingAction[] actions)
        {
            foreach (var action in actions)
                await player.Press(action);
        }
    }
}
