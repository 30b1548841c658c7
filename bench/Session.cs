/*
 * Measures driving along a course with seven scripted players ahead of the car. They join one at a
 * time, each followed by measured frames, and the main measurement starts only when as many living
 * remote cars are found. The local function Drive runs before each frame: it steps the driver,
 * then places the others by his progress.
 */
using Movaria.Game.City;
using Movaria.Game.Multiplayer;
using Movaria.Game.Multiplayer.Vehicles;
using Movaria.Plays.Driving;
using Movaria.Plays.Multiplayer;
using Movaria.Rendering;

namespace Movaria.Bench;

/// <summary>A minute of driving behind seven other players, all in view. Measured as <see cref="Street"/> is.</summary>
internal sealed class Session : WorstCase
{
    private const int FramesAMinute = 3600;
    private const float Gap = 9;

    private static readonly string[] Cars = ["pip", "sarissa", "stallard", "fulmina_Bodykit_1", "gritstone", "quillon", "tumble"];

    public override void Run(Meter meter)
    {
        using var game = Meter.StartDrive(new SessionOpening());
        var player = new Player(game, new PlayReport(TextWriter.Null), "bench", pictureFolder: null);
        game.Get<Renderer>().MeasureCpuOnly = true;
        game.Finish(player.GetReadyToDrive(lights: true));
        var course = Course.Wandering(CityMap.Instance.Network, player.Car.Transform, 3000);
        var driver = new ScriptedDriver(player, course);

        List<SceneObject> others = [];
        void Drive()
        {
            driver.Step();
            for (int i = 0; i < others.Count; i++)
            {
                // The first is 9 m ahead along the course, the seventh 63 m.
                float along = driver.Along + Gap * (i + 1);
                others[i].Transform.Pose = Pose.Facing(course.Line.At(along), course.Line.DirectionAt(along));
            }
        }

        meter.Frames(game, FramesAMinute / 8, "warming", Drive);
        foreach (string car in Cars)
        {
            others.Add(game.World.Create(car));
            // Gives the new object its place on the course before the player is added to it.
            Drive();
            others[^1].Add(new ScriptedPlayer { PlayerName = car, Variation = car });
            meter.Frames(game, 150, $"coming-{car}", () =>
            {
                Drive();
                // What is made in the background needs real time.
                Thread.Sleep(2);
            });
        }

        // Up to 20 rounds of 60 frames with 10 ms of sleep each, so at least 12 seconds, before it
        // gives up.
        for (int wait = 0; game.World.FindAll<RemoteCar>().Count(one => one.Car.IsAlive) < Cars.Length; wait++)
        {
            if (wait == 20)
                throw new InvalidOperationException("not all have come");
            meter.Frames(game, 60, "waiting", () =>
            {
                Drive();
                Thread.Sleep(10);
            });
        }

        meter.Memory("memory-before");
        // The counters run from each player's beginning, so only the difference belongs to the
        // measured minute.
        long before = Garbage();
        meter.Frames(game, FramesAMinute, eachFrame: Drive);
        // It is among that of the frame hooks, but none of this game's.
        meter.Print("garbage.of-the-others", (Garbage() - before) / (double)FramesAMinute, "B");
        meter.Print("driven", driver.Along, "m");
        meter.Memory();

        // Captures the list, and so must be called when each of the others has its ScriptedPlayer.
        long Garbage() => others.Sum(other => other.GetRequired<ScriptedPlayer>().Garbage);
    }
}
