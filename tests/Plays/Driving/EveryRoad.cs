/*
 * Goes through the maps found among the assets, opens each one that Includes lets through, empties
 * it of traffic and drives the first lane of each direction of its roads. Every lane gets its own
 * course, driver and check, while the car stays the same for the whole map. The derived plays
 * change only the choice of map, so that one can be driven by itself.
 */
using Movaria.Game.City;
using Movaria.Game.City.Traffic;
using Movaria.Game.Driving.Resources;
using Movaria.Game.FreeRide;
using Movaria.Game.States;
using Movaria.Roads.Description;
using Movaria.Roads.Network;

namespace Movaria.Plays.Driving;

/// <summary>Drives each road of the open maps at its limit, alone, and is neither thrown nor stopped by it.</summary>
internal class EveryRoad : Play
{
    public override float TimeLimit => 20_000;

    public override bool RunsInCi => false;

    public override async Task Run(Player player)
    {
        foreach (string map in player.Game.Get<Assets>().AddressesIn("maps").Select(address => Path.GetFileName(address)))
        {
            if (!Includes(map))
                continue;

            await new FreeRideOpening { DayTime = DayTime.Day, Map = map }.Open(player.Game);
            // The wanted number goes to zero before the cars already there are cleared.
            CityMap.Instance.Traffic.Options.VehicleCount = 0;
            TrafficManager.Instance.ClearTrafficOnArea(default, 1e5f);
            await player.GetReadyToDrive();
            // One car drives all the roads of a map and must not run dry on the way.
            FuelManager.Instance.SetEnabled(false);
            // Ring roads are left out. A direction without lanes gives null, which the pattern
            // below drops together with lanes of 50 m or less.
            foreach (var road in CityMap.Instance.Network.Roads.Where(road => road.Kind.Style != RoadStyle.Ring))
            foreach (var lane in (Lane?[])[road.Forward.FirstOrDefault(), road.Backward.FirstOrDefault()])
                if (lane is { Length: > 50 })
                    await Drive(player, map, lane);
        }
    }

    /// <summary>The first map has plays of its own.</summary>
    protected virtual bool Includes(string map) => map != LevelManager.DEFAULT_MAP_NAME;

    private static async Task Drive(Player player, string map, Lane lane)
    {
        var course = Course.Over([lane]);
        // Starts 3 m into the lane, already at the safe speed for that place.
        player.Car.Teleport(Pose.Facing(lane.Curve.At(3), lane.Curve.DirectionAt(3)), lane.SafeSpeedAt(3));
        // There is no other traffic, but herds and trains still cross, and he waits for them.
        var driver = new ScriptedDriver(player, course, new() { Pace = 1, StopsAtEnd = false });
        int inAir = 0;
        // Time grows with length: a lane of 400 m gets 120 s. The condition also does the
        // counting, adding one whenever no wheel touches the ground.
        bool hasArrived = await driver.Drive(lane.Length / 4 + 20, () =>
        {
            inAir += player.Car.Wheels.All(wheel => !wheel.IsGrounded) ? 1 : 0;
            // The driver doesn't stop at the end, so the lane counts as done 12 m before it.
            return driver.Along > course.Line.Length - 12;
        });
        player.Check(
            $"{map}: {lane} from end to end ({driver.Along:0} of {course.Line.Length:0} m at {player.Car.SpeedKmh:0} km/h minding '{driver.Minding}', {driver.WorstOffset:0.0} m off, {inAir} frames in the air)",
            hasArrived && driver.WorstOffset < 1.4f && inAir < 6
        );
    }
}

/// <summary>For who makes a map: its roads alone.</summary>
internal abstract class RoadsOf(string name) : EveryRoad
{
    protected override bool Includes(string map) => map == name;
}

internal sealed class MadridRoads() : RoadsOf("Madrid");

internal sealed class MontrealRoads() : RoadsOf("Montreal");

internal sealed class HighwayUsaRoads() : RoadsOf("Highway_USA");

internal sealed class HighwayEuropeRoads() : RoadsOf("Highway_Europe");

internal sealed class OutsideGermanyRoads() : RoadsOf("outsideGermany");

internal sealed class OutsideUsaRoads() : RoadsOf("outsideUSA");
