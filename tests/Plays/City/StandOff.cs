using Movaria.Game.City.Traffic;
using Movaria.Game.FreeRide;
using Movaria.Game.States;
using Movaria.Plays.Driving;
using Movaria.Roads.Geometry;
using Movaria.Roads.Network;
using Movaria.Traffic;
using static Movaria.Plays.Rules.Practice;

namespace Movaria.Plays.City;

/// <summary>A car that meets the player nose to nose in a junction backs off; one that can't is towed away.</summary>
internal sealed class StandOff : Play
{
    public override async Task Run(Player player)
    {
        player.FrameSeconds = 0.04f;
        await new FreeRideOpening { DayTime = DayTime.Sunset }.Open(player.Game);
        await player.GetReadyToDrive();

        var car = await MeetInAJunction(player);
        var (place, heading) = car.Pose;
        var body = player.Game.World.FindAll<TrafficBody>().Single();
        await player.Until("the other car reverses", () => car.IsReversing);
        for (int moment = 1; moment <= 3; moment++)
        {
            await player.Wait(1.2f);
            await player.PictureFrom(place - heading * 15 + Ground.Right(heading) * -4 + Vector3.UnitY * 3, place, $"backing-off-{moment}");
        }

        await player.Until("it stands again", () => !car.IsReversing);
        player.Check("it has made room", Vector3.Distance(body.Middle.Translation, place) > 4);
        player.Check("its body has kept its line", Vector3.Distance(body.Middle.Translation, car.Pose.Position) < 0.5f);

        car = await MeetInAJunction(player);
        Streets.Obstacles.Add(new Obstacle { Position = car.Pose.Position - car.Pose.Heading * (car.Length / 2 + 2.5f), Heading = car.Pose.Heading });
        await player.Wait(25);
        player.Check("boxed in, it waits", Streets.Vehicles.Contains(car));
        await player.Until("in the end it is towed away", () => !Streets.Vehicles.Contains(car), atMost: 12);
    }

    private static async Task<Vehicle> MeetInAJunction(Player player)
    {
        var lane = Turn(turn => turn is { Junction.HasLights: false, From: { Length: > 80, Next.Count: 3, Oncoming: not null, Right: null } }).From;
        var beside = lane.Oncoming!;
        player.PutCar(beside.Curve.At(50), beside.Curve.DirectionAt(50));
        EmptyTheStreets();
        await player.Wait(0.2f);
        var car = SendCar(lane, beforeEnd: 24);
        await player.Until("a car is in the junction", () => car is { Lane: TurnLane, Along: > 7 }, atMost: 40);
        car.IsHeld = true;
        await player.Until("it stands", () => car.Speed == 0);

        // The traffic is told first: after a leap it would clear the place.
        var goal = Pose.Facing(car.Pose.Position + car.Pose.Heading * (car.Length / 2 + 3.5f), -car.Pose.Heading);
        Streets.Focus = goal.Position;
        player.Car.Teleport(goal);
        car.IsHeld = false;
        await player.Wait(0.2f);
        return car;
    }
}
