using System.Diagnostics;
using Movaria.Engine.Content;
using Movaria.Game.City;
using Movaria.Game.City.Traffic;
using Movaria.Game.FreeRide;
using Movaria.Game.States;
using Movaria.Plays.Driving;
using Movaria.Rendering;

namespace Movaria.Bench;

/// <summary>Each map is loaded in the same process and driven on for half a minute with its traffic; at the end the first comes again.</summary>
internal sealed class Maps : WorstCase
{
    private const int Frames = 1800;

    public override void Run(Meter meter)
    {
        using var game = Meter.StartDrive(new FreeRideOpening());
        string[] maps = [.. game.Get<Assets>().AddressesIn("maps").Select(address => Path.GetFileName(address))];
        foreach (string map in maps.Where(map => map != "Tutorial").Append(LevelManager.DEFAULT_MAP_NAME))
            Measure(meter, game, map);
    }

    private static void Measure(Meter meter, GameHost game, string map)
    {
        var load = Stopwatch.StartNew();
        game.Finish(new FreeRideOpening { Map = map }.Open(game));
        meter.Print($"{map}.load", load.Elapsed.TotalSeconds, "s");
        var player = new Player(game, new PlayReport(TextWriter.Null), "bench", pictureFolder: null);
        game.Finish(game.Get<WalkerLooks>().Make());
        var renderer = game.Get<Renderer>();
        renderer.MeasureCpuOnly = true;
        game.Finish(player.GetReadyToDrive(lights: true));
        var driver = player.Tour(metres: 3000);
        int drawCalls = 0;
        meter.Frames(game, Frames / 4, $"{map}.warming", driver.Step);
        meter.Frames(game, Frames, map, () =>
        {
            driver.Step();
            drawCalls = Math.Max(drawCalls, renderer.Statistics.DrawCalls);
        });
        meter.Print($"{map}.draw-calls.most", drawCalls, "calls");
        meter.Print($"{map}.cars", CityMap.Instance.Traffic.Vehicles.Count, "cars");
        meter.Memory($"{map}.memory");
    }
}
