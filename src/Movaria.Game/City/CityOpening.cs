/*
 * Loads the map, shows its light for the chosen time of day, places a flying camera and then
 * starts the traffic. The load must be awaited first, because the later steps use instances that
 * belong to the loaded scene.
 */
using Movaria.Engine.Playing;
using Movaria.Game.City.Lighting;
using Movaria.Game.City.Traffic;
using Movaria.Game.States;

namespace Movaria.Game.City;

/// <summary>A map alone, with its traffic and a camera that flies.</summary>
public sealed class CityOpening : Opening
{
    public string Map { get; init; } = SceneNames.WASHINGTON_DC;

    public DayTime DayTime { get; init; } = DayTime.Day;

    public override async Task Open(GameHost game)
    {
        await game.World.LoadScene(Map);
        LevelLightmapData.Instance.Show(DayTime);
        var start = CityMap.Instance.Places.Starts[0].Pose;
        // The camera keeps the heading of the first start place but stands 3 m above it; a map
        // without starts fails here.
        var eye = game.World.Create("Free camera", at: start with { Position = start.Position + Vector3.UnitY * 3 });
        eye.Add(new Viewpoint());
        eye.Add(new FreeCamera());
        var settings = game.Get<Assets>().Get<TrafficSettings>(TrafficSettings.GENERAL_TRAFFIC_CONFIGURATION_PATH);
        TrafficManager.Instance.Initialize(settings, settings.NrOfVehicles);
    }
}
