/*
 * Opens the city once and moves its free camera through a fixed list of views, each with a name, a
 * time of day, an eye and a target. Places works these out from the generated plan, so it can only
 * run once the city is open. Run sets light and camera first, waits, and only then takes the
 * picture.
 */
using Movaria.City.Blocks;
using Movaria.Game.City;
using Movaria.Game.City.Lighting;
using Movaria.Game.City.Traffic;
using Movaria.Game.States;

namespace Movaria.Plays.City;

/// <summary>Twelve places of the first map, by day, at sunset, at night and in the rain.</summary>
public sealed class CityTour : Play
{
    public override async Task Run(Player player)
    {
        await player.Open<CityOpening>();
        await player.Game.Get<WalkerLooks>().Make();
        var map = CityMap.Instance;
        var camera = player.Game.World.Find<FreeCamera>()!.Transform;
        foreach (var (name, dayTime, (eye, target)) in Places(map))
        {
            LevelLightmapData.Instance.Show(dayTime);
            camera.Position = eye;
            camera.LookAt(target);
            await player.Wait(8);
            // Comes after the wait, in which traffic gathers, so that no vehicle stands right
            // before the camera.
            TrafficManager.Instance.ClearTrafficOnArea(eye, 9);
            await player.Picture(name);
        }
    }

    /// <summary>
    /// The views are yielded one by one: node and block are looked up at the first step, but each
    /// road only at its turn, so an unknown road id throws in mid-tour.
    /// </summary>
    private static IEnumerable<(string Name, DayTime DayTime, (Vector3 Eye, Vector3 Target) View)> Places(CityMap map)
    {
        var plan = map.Generated.Plan;
        // The var pattern matches whatever First returns and only gives the node a short name; a
        // missing node throws in First.
        var needle = plan.Map.Nodes.First(node => node.Id == "f5") is var n ? new Vector3(n.X, n.Y, n.Z) : default;
        var square = plan.Blocks.First(block => Polygon.Contains(block.Outline, new Vector2(-409, -232))).Centre;
        var market = new Vector3(square.X, 0, square.Y);
        yield return ("mall", DayTime.Sunset, Along("d5-f5", .3f, rise: 2.4f));
        yield return ("circle", DayTime.Day, (needle + new Vector3(-66, 17, -52), needle + new Vector3(10, 9, 10)));
        yield return ("downtown", DayTime.Night, Along("e7-f7", .1f, rise: 4));
        yield return ("blossom-avenue", DayTime.Rain, Along("f6-f7", .1f, rise: 2));
        yield return ("rows", DayTime.Day, Along("h9-i9", .14f));
        yield return ("old-quay", DayTime.Night, Along("q3-q4", .02f));
        yield return ("market", DayTime.Day, (market + new Vector3(-11.5f, 2.4f, -15.5f), market + new Vector3(5, 3.2f, 8)));
        yield return ("river", DayTime.Sunset, (new Vector3(-321, 2.9f, -62), new Vector3(-262, 7.5f, 6)));
        yield return ("suburb", DayTime.Rain, Along("a8-a9", .12f));
        yield return ("harbour", DayTime.Day, (new Vector3(-292, 9, -596), new Vector3(-120, 16, -470)));
        yield return ("span", DayTime.Sunset, Along("s-i-on-w-i-off", .03f, rise: 3.6f));
        yield return ("hill", DayTime.Day, (new Vector3(1010, 96, -190), new Vector3(120, 18, 40)));

        (Vector3, Vector3) Along(string id, float share, float rise = 1)
        {
            var road = map.Road(id);
            // On a road of length 200 a share of .3 puts the eye at 60 and the target at 100,
            // higher than the eye by rise.
            float at = share * road.Length;
            return (road.Place(at, 1.5f) + Vector3.UnitY * 2.2f, road.Place(at + 40, 1) + Vector3.UnitY * (2.2f + rise));
        }
    }
}
