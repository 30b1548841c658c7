/*
 * Takes pictures of one car by day and another by night on the proving ground, first of its lamps
 * and then of a long slide under the handbrake. The pictures are the whole result; no values are
 * checked. Each round opens the ground afresh, but within a round lamps, gear and motion carry
 * over from step to step, so the order matters.
 */
using Movaria.Game.Driving;
using Movaria.Game.States;
using Movaria.Plays.City;

namespace Movaria.Plays.Driving;

/// <summary>Lamps by day and by night, from behind and from the front, and what sliding tyres leave behind.</summary>
internal sealed class CarLampsAndSmoke : Play
{
    public override bool RunsInCi => false;

    public override async Task Run(Player player)
    {
        foreach (var (id, dayTime) in ((string, DayTime)[])[("tumble", DayTime.Day), ("sarissa_Bodykit_1", DayTime.Night)])
        {
            await new ProvingGround { Car = id, DayTime = dayTime }.Open(player.Game);
            var (car, driver) = (player.Car, new TestDriver(player, player.Car));
            await driver.Put(ProvingGround.Straight);
            car.Lights.Beam = dayTime == DayTime.Night ? LightsState.LowBeamLights : LightsState.Off;
            await player.Picture($"{dayTime}-braking");

            await Drive(0.3f, new DrivingInput { Steering = 1 });
            car.Lights.Indicator = BlinkerState.Right;
            await player.Picture($"{dayTime}-indicating");
            // Both points are in the car's own axes: the eye sits 3.4 m to the side and 5.5 m
            // ahead, looking back at the body.
            var (eye, target) = (car.Transform.ToWorld(new(3.4f, 1.3f, 5.5f)), car.Transform.ToWorld(new(0, 0.5f, 0)));
            await player.PictureFrom(eye, target, $"{dayTime}-front", fieldOfView: 40);

            (car.Lights.Indicator, car.Lights.IsFlashing) = (BlinkerState.None, true);
            car.Transmission.ShiftInto(-1);
            await player.Picture($"{dayTime}-high-beam-reversing");
            car.Lights.IsFlashing = false;
            // Without this the run at 75 km/h would begin in reverse.
            car.Transmission.ShiftInto(1, instant: true);

            await driver.Put(ProvingGround.Straight, kmh: 75);
            await Drive(1.2f, new DrivingInput { Steering = 1, Handbrake = 1 });
            await player.Picture($"{dayTime}-sliding");
            await Drive(1.5f, new DrivingInput { Steering = 1, Handbrake = 1 });
            await player.Picture($"{dayTime}-marks");

            Task Drive(float seconds, DrivingInput input)
            {
                // The end is fixed once, in game time; the input is given until then, and null
                // afterwards.
                double end = player.Game.Time.Now + seconds;
                return driver.Run(() => player.Game.Time.Now < end ? input : null);
            }
        }
    }
}
