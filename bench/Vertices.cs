using Movaria.Engine.Window;
using Movaria.Game.City;
using Movaria.Game.FreeRide;
using Movaria.Game.Options;
using Movaria.Game.Options.Quality;
using Movaria.Rendering;

namespace Movaria.Bench;

/// <summary>
/// The most vertices that a frame of the full look sends at its highest quality. On each map the camera looks along every
/// road, both ways, as from behind a car. The draw calls go out empty: only their sizes count.
/// </summary>
internal sealed class Vertices : WorstCase
{
    private const int HighestQuality = 3;

    private const float Step = 60,
        EyeHeight = 2.4f;

    public override void Run(Meter meter)
    {
        using var game = Meter.StartDrive(new FreeRideOpening());
        SettingsManager.InitGO().GetCurrentSettings().Quality = HighestQuality;
        game.Get<Renderer>().MeasureCpuOnly = true;
        foreach (string map in MapsToVisit(game))
        {
            using (game.Get<PictureModule>().Covered.Take())
                game.Finish(new FreeRideOpening { Map = map }.Open(game));
            QualitySettingsManager.InitGO().Apply();
            Measure(meter, game, map);
        }
    }

    private static void Measure(Meter meter, GameHost game, string map)
    {
        using var paused = game.Time.Pause(default);
        using var drawn = game.Get<Display>().PictureWanted.Take();
        var camera = game.World.Create("Onlooker");
        camera.Add(new Viewpoint { Priority = 1000 });
        var renderer = game.Get<Renderer>();
        List<int> frames = [];
        foreach (var road in CityMap.Instance.Generated.Plan.Roads)
            for (float along = 0; along < road.Length; along += Step)
                foreach (int way in (int[])[1, -1])
                {
                    camera.Transform.Position = road.Place(along, road.Middle) + new Vector3(0, EyeHeight, 0);
                    camera.Transform.LookAt(road.Place(along + way * 5, road.Middle) + new Vector3(0, EyeHeight, 0));
                    game.Step();
                    frames.Add(3 * renderer.Statistics.Triangles);
                }

        camera.Destroy();
        frames.Sort();
        meter.Print($"{map}.median", frames[frames.Count / 2], "vertices");
        meter.Print($"{map}.most", frames[^1], "vertices");
    }
}
