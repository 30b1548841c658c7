/*
 * Drives the same bend at speed once for each camera view and takes three pictures on the way. Run
 * puts the car 40 m before the bend, then lets the test driver work until set distances are
 * passed, with Steer giving the input for each step. The outside views must also keep the car near
 * the line of sight.
 */
using Movaria.Game.Cameras;
using Movaria.Game.Driving;
using Movaria.Plays.Driving;

namespace Movaria.Plays.Cameras;

/// <summary>Into a fast bend in each view, with pictures of the way in, the turn-in and the middle.</summary>
internal sealed class FastCorner : Play
{
    private const float Kmh = 95;

    public override async Task Run(Player player)
    {
        await new ProvingGround { Car = "sarissa" }.Open(player.Game);
        await player.GetReadyToDrive();
        var car = player.Car;
        var driver = new TestDriver(player, car);
        foreach (var view in CameraWords.Views)
        {
            await player.ChangeView(view);
            await driver.Put(ProvingGround.Bend - Vector3.UnitZ * 40, Kmh);
            // Metres along the road, with 0 where the bend begins. The sum is carried on from one
            // picture to the next.
            float driven = -40;
            bool hasSeenCar = true;
            foreach (var (moment, metres) in (ValueTuple<string, float>[])[("before", -12), ("turning-in", 12), ("in-the-bend", 60)])
            {
                // Each step adds speed times the fixed step, and null ends the leg once the
                // distance is reached. The aim lies 0.4 s ahead: 10 m at 25 m/s.
                await driver.Run(() => (driven += car.Speed * player.Game.Time.FixedStep) < metres ? Steer(driven + car.Speed * 0.4f) : null);
                await player.Picture($"{view}-{moment}");
                var eye = CameraData.Instance.CurrentCamera!.Transform;
                // A cosine of 0.9 allows about 26 degrees off the line of sight.
                hasSeenCar &= Vector3.Dot(eye.Forward, Vector3.Normalize(car.Transform.Position - eye.Position)) > 0.9f;
            }

            if (view is CameraMode.Exterior or CameraMode.ExteriorFar or CameraMode.StaticOutside)
                player.Check($"{view} keeps the car in the picture", hasSeenCar);
        }

        DrivingInput Steer(float along)
        {
            var target = along < 0 ? ProvingGround.Bend + Vector3.UnitZ * along : ProvingGround.OnBend(along);
            return new(ScriptedDriver.SteerTo(car, target), Math.Clamp(0.2f + (Kmh - car.SpeedKmh) * 0.1f, 0, 1), 0, 1, 0, false);
        }
    }
}
