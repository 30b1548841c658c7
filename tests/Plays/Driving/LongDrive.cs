/*
 * Throws the car off the road six times by night, and lets the scripted driver tour from wherever
 * the respawn puts it. The rounds share the car with its lights and fuel, and one count of knocks,
 * which is judged only after the last.
 */
using Movaria.Game.City;
using Movaria.Game.Driving.Keys;
using Movaria.Game.Driving.Resources;
using Movaria.Game.FreeRide;
using Movaria.Game.States;

namespace Movaria.Plays.Driving;

/// <summary>Tours all over the map by night, each from a respawn somewhere off the road.</summary>
internal sealed class LongDrive : Play
{
    public override bool RunsInCi => false;

    public override float TimeLimit => 1200;

    public override async Task Run(Player player)
    {
        await new FreeRideOpening { DayTime = DayTime.Night }.Open(player.Game);
        await player.GetReadyToDrive(lights: true);
        var (car, network) = (player.Car, CityMap.Instance.Network);
        int knocks = 0;
        // The knocks are counted inside the text of the note: without the note, the check at the
        // end would pass whatever was hit.
        car.Collided += knock => player.Note($"knock {++knocks}: {knock.Other} at {knock.Point}, {car.SpeedKmh:0} km/h");
        var random = Chance.Of("tours");
        for (int tour = 1; tour <= 6; tour++)
        {
            // This is 30 m below the junction's centre, and the pose turns the car nearly onto its
            // roof, so only a respawn within the second's wait can satisfy the two checks.
            var lost = network.Junctions[random.Next(network.Junctions.Count)].Centre + new Vector3(35, -30, 25);
            car.Teleport(Pose.At(lost, new Vector3(0, 0, 170)));
            await player.Wait(1);
            player.Check("the car is back on its wheels", car.State.GroundedWheels == 4);
            player.Check("on a lane, facing its way", network.Index.Nearest(car.Transform.Position, 0.3f, car.Transform.Forward) is not null);

            var driver = player.Tour(metres: 900, seed: tour);
            await driver.Drive(seconds: 100);
            player.Check(
                $"tour {tour}: {driver.Along:0} m, {driver.WorstOffset:0.00} m off at most, minding \"{driver.Minding}\"",
                driver is { Along: > 200, WorstOffset: < 1 }
            );
            // One press after the third tour: its picture and the three tours that follow have the
            // lights switched over.
            if (tour == 3)
                await player.Press(DrivingAction.Lights);
            await player.Picture($"tour-{tour}");
        }

        player.Check("it has hit nothing", knocks == 0);
        player.Check("it has burnt fuel", FuelManager.Instance.GetResourceValue() < 0.9f);
    }
}
