/*
 * Plays the same crossing for deer, sheep and cows in turn. The car is set on the road well before
 * the herd's crossing and a ScriptedDriver brings it up, which should make the animals set off,
 * close the road and open it again on the far side. Each stage is awaited with a time limit and
 * then checked, and the pictures are taken in between. Collisions are counted over all three kinds
 * and checked once at the end.
 */
using Movaria.Game.City;
using Movaria.Game.City.Herds;
using Movaria.Game.City.Traffic;
using Movaria.Game.FreeRide;
using Movaria.Game.States;
using Movaria.Plays.Driving;
using Movaria.Roads.Geometry;

namespace Movaria.Plays.City;

/// <summary>A herd crosses the road before the player, who waits and drives on when it is over.</summary>
internal sealed class HerdCrosses : Play
{
    public override async Task Run(Player player)
    {
        player.FrameSeconds = 1 / 20f;
        await new FreeRideOpening { Map = "outsideGermany", DayTime = DayTime.Day }.Open(player.Game);
        await player.GetReadyToDrive();
        // Nobody else may delay the herds.
        CityMap.Instance.Traffic.Options.VehicleCount = 0;
        int knocks = 0;
        player.Car.Collided += _ => knocks++;
        var herds = player.Game.World.Find<Herds>()!.All;
        player.Check("three kinds of animal graze beside the roads", herds.Select(herd => herd.Pasture.Herd.Kind).Distinct().Count() == 3);
        foreach (var kind in (string[])["deer", "sheep", "cow"])
        {
            var herd = herds.First(herd => herd.Pasture.Herd.Kind == kind);
            var lane = herd.Pasture.Road.Section.Forward[0];
            // The crossing as a distance along the lane, from which the car's start and the
            // driver's course are both measured.
            float crossing = lane.Curve.Project(herd.Pasture.Crossing).Along;
            TrafficManager.Instance.ClearTrafficOnArea(herd.Pasture.Crossing, 500);
            // At a steady 15 the 235 to the crossing take about 16 seconds, within the 20 that the
            // herd has to set off. The crossing must lie at least 235 along its lane.
            player.PutCar(lane.Curve.At(crossing - 235), lane.Curve.DirectionAt(crossing - 235), speed: 15);
            var animals = herd.Controller.GetAnimals().ToList();
            player.Check($"{kind}: the herd stands in its meadow", animals.TrueForAll(animal => !animal.IsWalking));
            await Show(player, herd, $"{kind}-meadow");

            // Must begin where the car was put down, or course and car would not match.
            var driver = new ScriptedDriver(player, Course.Over([lane], crossing - 235));
            bool setsOff = await driver.Drive(20, () => animals.Exists(animal => animal.IsWalking));
            player.Check($"{kind}: it sets off when the player comes", setsOff);
            await driver.Drive(30, () => herd.Crossing.HasAnimalsOnRoad);
            player.Check($"{kind}: who comes waits while it crosses", herd.Crossing.IsClosed);
            for (int moment = 1; moment <= 3; moment++)
            {
                await player.Picture($"{kind}-crosses-{moment}");
                await Show(player, herd, $"{kind}-near-{moment}");
                await driver.Drive(1.2f);
            }

            bool isOver = await driver.Drive(45, () => !herd.Crossing.IsClosed);
            player.Check($"{kind}: and has the road to himself again", isOver);
            // Aside has a sign for each side of the road, so a product above zero means the same
            // side as the meadow opposite home. With side at -30, an animal at -12 passes and one
            // at 5 fails.
            float side = herd.Pasture.Aside(herd.Pasture.Meadow(-herd.Pasture.Home));
            player.Check($"{kind}: all are on the other side", animals.TrueForAll(animal => herd.Pasture.Aside(animal.Position) * side > 0));
            await driver.Drive(5);
            await player.Picture($"{kind}-on-the-way");
        }

        player.Check("no animal has been touched", knocks == 0);
    }

    private static async Task Show(Player player, Herds.Herd herd, string name)
    {
        // The animal nearest to the road stands for the herd, so there must be at least one. The
        // camera stands 4 back along the road's heading and 2.5 to the right.
        var animal = herd.Controller.GetAnimals().MinBy(animal => MathF.Abs(herd.Pasture.Aside(animal.Position)))!.Position;
        await player.PictureFrom(
            animal - herd.Pasture.Heading * 4 + Ground.Right(herd.Pasture.Heading) * 2.5f + Vector3.UnitY * 1.5f,
            animal + Vector3.UnitY * .7f,
            name
        );
    }
}
