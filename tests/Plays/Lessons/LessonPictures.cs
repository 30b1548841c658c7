using Movaria.Engine.Window;
using Movaria.Game.City;
using Movaria.Game.City.Lighting;
using Movaria.Game.City.Traffic;
using Movaria.Game.Lessons.Catalogue;
using Movaria.Game.Lessons.Choosing;
using Movaria.Game.Lessons.Loading;
using Movaria.Game.Menus.Maps;
using Movaria.Game.States;
using Movaria.Plays.City;
using Movaria.Roads.Description;
using Movaria.Roads.Geometry;
using Movaria.Roads.Network;

namespace Movaria.Plays.Lessons;

/// <summary>
/// Photographs a place on the route of each lesson that has no picture in <c>content/menus/lessons</c> yet. They are kept
/// there 648 pixels wide.
/// </summary>
internal sealed class LessonPictures : Play
{
    public override bool RunsInCi => false;

    public override async Task Run(Player player)
    {
        player.FrameSeconds = 1 / 20f;
        foreach (var map in MapsListsContainer.From(player.Game.Get<Assets>()).GetMapsList(GameStateID.Missions))
            if (Enum.GetValues<VehicleType>().SelectMany(type => Missing(player.Game, type, map.MapName)).Any())
                await Take(player, map.MapName);
    }

    private static List<MissionConfiguration> Missing(GameHost game, VehicleType type, string map) =>
        [
            .. game.Get<MissionsCatalog>()
                .GetMissions(type, map)
                .Where(lesson => !File.Exists(Path.Combine(game.Get<GameOptions>().ContentFolder, lesson.MissionImage + ".jpg"))),
        ];

    private static async Task Take(Player player, string map)
    {
        await new CityOpening { Map = map }.Open(player.Game);
        await player.Game.Get<WalkerLooks>().Make();
        player.Game.Get<Display>().Resize(1080, 840);
        var camera = player.Game.World.Find<FreeCamera>()!.Transform;
        foreach (var type in Enum.GetValues<VehicleType>())
        {
            var routes = (await player.Game.Get<LessonAtlas>().Get(type, map)).Routes;
            foreach (var lesson in Missing(player.Game, type, map))
            {
                var route = routes[lesson.Place];
                var dayTime = lesson.DayTime ?? (lesson.IsExam ? DayTime.Sunset : DayTime.Day);
                LevelLightmapData.Instance.Show(dayTime);
                var (isSubject, beyond, nodesBack, height) = SightOf(lesson);
                int sight = isSubject is null ? route.Nodes.Count / 2 : route.Nodes.ToList().FindIndex(node => isSubject(node.Lane)) + beyond;
                var target = TargetAt(route, sight) + Vector3.UnitY * 1.3f;
                camera.Position = route.Nodes[sight - nodesBack].worldPosition + Vector3.UnitY * height;
                camera.LookAt(target);
                await player.Wait(5);
                TrafficManager.Instance.ClearTrafficOnArea(camera.Position, 14);
                await player.PictureFrom(camera.Position, target, lesson.Name, fieldOfView: 40);
            }
        }
    }

    /// <summary>Of a roundabout its middle, of a junction the right kerb with its signs and lights.</summary>
    private static Vector3 TargetAt(LessonRoute route, int sight)
    {
        var node = route.Nodes[sight];
        if (node.Lane.Ring is not { } ring)
            return node.worldPosition + (node.Lane is TurnLane ? Ground.Right(route.Nodes[sight - 1].Direction) * 2 : Vector3.Zero);

        var around = CityMap.Instance.Network.Lanes.Where(lane => lane.Ring == ring).Select(lane => lane.Curve.At(0)).ToList();
        return around.Aggregate(Vector3.Add) / around.Count;
    }

    /// <summary>The first lane that shows what a lesson is about, or else its middle; and where the camera stands, mostly below the trees' crowns.</summary>
    private static (Predicate<Lane>? IsSubject, int NodesBeyond, int NodesBack, float Height) SightOf(MissionConfiguration lesson) =>
        lesson.Name switch
        {
            "TRAFFIC_LIGHTS" => (lane => lane is TurnLane turn && CityMap.Instance.Traffic.SignalsAt(turn.Junction) is not null, 0, 4, 1.6f),
            "STOP_SIGNS" => (lane => lane is TurnLane { FromArm.Regulation: Regulation.Stop }, 0, 4, 1.8f),
            "RIGHT_OF_WAY" => (lane => lane is TurnLane { FromArm.Regulation: Regulation.GiveWayToRight }, 0, 3, 2.4f),
            "ROUNDABOUTS" => (lane => lane.Ring is not null, 0, 5, 17),
            "FOUNTAINS" => (lane => lane.Ring is not null, 0, 3, 7),
            "MOTORWAY" => (lane => lane.Road?.Kind.Style == RoadStyle.Highway, 16, 10, 4),
            "TRUCK_EXAM" => (lane => lane.Road?.Description.Span is not null, 14, 10, 3),
            "NIGHT" => (lane => lane.Road?.Description.Name == "Juniper Street", 7, 6, 1.8f),
            "EXAM" => (_ => true, 14, 8, 1.6f),
            "BUS_EXAM" => (lane => lane.Road?.Description.Name == "Mall Drive", 14, 8, 1.6f),
            "BUS_LINE" => (null, 0, 3, 2.2f),
            _ => (null, 0, 5, 2.4f),
        };
}
