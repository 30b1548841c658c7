using System.Diagnostics;
using Movaria.Game.City;
using Movaria.Game.City.Traffic;
using Movaria.Game.FreeRide;
using Movaria.Game.States;
using Movaria.Plays.Driving;
using Movaria.Rendering;

namespace Movaria.Bench;

/// <summary>
/// Each map is loaded in the same process and driven on for half a minute with its traffic. The usual one comes first and
/// once more at the end: what the process has grown by then is what the other maps have left behind.
/// </summary>
internal sealed class Maps : WorstCase
{
    private const int Frames = 1800;

    public static IEnumerable<string> Others(GameHost game) =>
        game.Get<Assets>()
            .AddressesIn("maps")
            .Select(address => Path.GetFileName(address))
            .Where(map => map is not ("Tutorial" or LevelManager.DEFAULT_MAP_NAME));

    public override void Run(Meter meter)
    {
        using var game = Meter.StartDrive(new FreeRideOpening());
        long first = Measure(meter, game, LevelManager.DEFAULT_MAP_NAME, LevelManager.DEFAULT_MAP_NAME);
        foreach (string map in Others(game).ToArray())
            Measure(meter, game, map, map);
        long again = Measure(meter, game, LevelManager.DEFAULT_MAP_NAME, "again");
        meter.Print("again.memory.share", 100.0 * again / first, "% of the first");
    }

    /// <summary>Returns the memory of the process, in bytes.</summary>
    private static long Measure(Meter meter, GameHost game, string map, string name)
    {
        var load = Stopwatch.StartNew();
        game.Finish(new FreeRideOpening { Map = map }.Open(game));
        meter.Print($"{name}.load", load.Elapsed.TotalSeconds, "s");
        var player = new Player(game, new PlayReport(TextWriter.Null), "bench", pictureFolder: null);
        game.Finish(game.Get<WalkerLooks>().Make());
        var renderer = game.Get<Renderer>();
        renderer.MeasureCpuOnly = true;
        game.Finish(player.GetReadyToDrive(lights: true));
        var driver = player.Tour(metres: 3000);
        int drawCalls = 0;
        meter.Frames(game, Frames / 4, $"{name}.warming", driver.Step);
        meter.Frames(game, Frames, name, () =>
        {
            driver.Step();
            drawCalls = Math.Max(drawCalls, renderer.Statistics.DrawCalls);
        });
        meter.Print($"{name}.draw-calls.most", drawCalls, "calls");
        meter.Print($"{name}.cars", CityMap.Instance.Traffic.Vehicles.Count, "cars");
        meter.Memory($"{name}.memory");
        return Environment.WorkingSet;
    }
}
