/*
 * Follows a passenger tram by car through a red light and a stop, after photographing the other
 * tram of the line-up. A ScriptedDriver keeps the car moving while the play waits for the tram's
 * next stage, so each Drive ends on a condition or at its time limit, and the check after it tells
 * which. The stages build on each other and must stay in this order. Collisions are counted from
 * the start and checked at the end.
 */
using Movaria.Game.City;
using Movaria.Game.FreeRide;
using Movaria.Game.States;
using Movaria.Plays.Driving;
using Movaria.Roads.Network;
using Movaria.Traffic.Junctions;
using Movaria.Traffic.Trams;

namespace Movaria.Plays.City;

/// <summary>Drives behind a tram, which waits at a red light and for its passengers, and goes on.</summary>
internal sealed class FollowTram : Play
{
    public override async Task Run(Player player)
    {
        player.FrameSeconds = 1 / 20f;
        await new FreeRideOpening { Map = "Madrid", DayTime = DayTime.Day }.Open(player.Game);
        await player.GetReadyToDrive();
        var (traffic, knocks) = (CityMap.Instance.Traffic, 0);
        player.Car.Collided += _ => knocks++;
        // OfType also drops the nulls of vehicles that are no trams.
        var trams = traffic.Vehicles.Select(vehicle => vehicle.Tram).OfType<Tram>().ToList();
        player.Check("a tram for passengers and one for visitors are on their round", trams.Count == 2);
        await Show(player, trams.Find(tram => !tram.Vehicle.Type.StopsForPassengers)!, "heritage");

        var tram = trams.Find(tram => tram.Vehicle.Type.StopsForPassengers)!;
        // The car is put on the tram's own lane 19 behind its tail, so that point must not fall
        // before the lane's start: a tail at 22 puts the car at 3.
        await player.Until("it has room for a car behind it", () => tram.Vehicle is { Lane: not TurnLane, Along: > 52 }, atMost: 30);
        var lane = tram.Vehicle.Lane;
        float behind = tram.Vehicle.Tail - 19;
        // Starting at the tram's speed keeps the gap from closing at once.
        player.Car.Teleport(Pose.Facing(lane.Curve.At(behind), lane.Curve.DirectionAt(behind)), tram.Vehicle.Speed);
        int first = tram.Line.Lanes.ToList().IndexOf(lane);
        // The rest of the line from the tram's lane, then two full rounds, so the course outlasts
        // the play: with 10 lanes and first at 7 it has 23.
        var driver = new ScriptedDriver(player, Course.Over([.. tram.Line.Lanes.Skip(first), .. tram.Line.Lanes, .. tram.Line.Lanes], behind));

        // The next turn with lights, searched round the end of the line. The turn straight out of
        // the present lane is passed over, which leaves a whole approach lane on which to set the
        // signal.
        var light = tram
            .Line.Lanes.Skip(first)
            .Concat(tram.Line.Lanes)
            .OfType<TurnLane>()
            .First(turn => turn.Junction.HasLights && turn.From != lane);
        await driver.Drive(90, () => tram.Vehicle.Lane == light.From);
        // Green for a crossing arm holds the tram at red. A dot product under .5 in size means
        // over 60 degrees between the arms, which rules out the tram's own arm and the one
        // opposite.
        traffic
            .SignalsAt(light.Junction)!
            .ForceGreen(
                light.Junction.Arms.First(arm => arm.Incoming.Count > 0 && MathF.Abs(Vector3.Dot(arm.Outward, light.FromArm.Outward)) < .5f),
                12
            );
        await driver.Drive(30, () => tram.Vehicle.Speed < .1f);
        // At most one car stands before it.
        player.Check(
            "it waits at the red light",
            traffic.SignalsAt(light.Junction)!.ColourOf(light) == SignalColour.Red && tram.Vehicle.Remaining < 12
        );
        await Watch("light", 3, 3);
        await driver.Drive(90, () => tram.State == Tram.TramState.DoorsMoving);
        player.Check("it stops for passengers", tram.State == Tram.TramState.DoorsMoving);
        await Watch("stop", 4, 1);
        await Show(player, tram, "at-stop");
        await driver.Drive(30, () => tram.State == Tram.TramState.Accelerating);
        bool goesOn = await driver.Drive(20, () => tram.Vehicle is { Speed: > 3, IsBraking: false });
        player.Check("it goes on with its brake lamps off", goesOn);
        await Watch("goes-on", 2, 2);
        player.Check("nobody has been touched", knocks == 0);

        async Task Watch(string name, int moments, float apart)
        {
            for (int moment = 1; moment <= moments; moment++)
            {
                await player.Picture($"{name}-{moment}");
                // Driving on between pictures keeps the car behind the tram; it also follows the
                // last picture.
                await driver.Drive(apart);
            }
        }
    }

    private static async Task Show(Player player, Tram tram, string name)
    {
        foreach (
            var (eye, to, view) in new[] { (new Vector3(3.2f, 1.7f, 9), new Vector3(0, 1.4f, 0), "front"), (new(8, 2, -4), new(0, 1.6f, -7), "side") }
        )
        {
            // Eye and target are given in the tram's frame, and the pose is read anew for each
            // picture because the tram may have moved.
            var pose = tram.PoseOf(0).Matrix;
            await player.PictureFrom(Vector3.Transform(eye, pose), Vector3.Transform(to, pose), $"{name}-{view}");
        }
    }
}
