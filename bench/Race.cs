/*
 * Measures a fresh game on each of three race tracks, with a RacingDriver attached to the player's
 * car. The frames under the name "warming" come first, so that the figures under the track's own
 * name start with a game that has already run.
 */
using Movaria.Game.Races;
using Movaria.Game.States;
using Movaria.Plays.Driving;
using Movaria.Plays.Races;
using Movaria.Rendering;

namespace Movaria.Bench;

/// <summary>Half a minute of fast laps on each race track.</summary>
internal sealed class Race : WorstCase
{
    private const int FramesAMinute = 3600;

    public override void Run(Meter meter)
    {
        foreach (string track in (string[])[SceneNames.RACE_TRACK_01, SceneNames.RACE_TRACK_02, SceneNames.RACE_TRACK_03])
        {
            using var game = Meter.StartDrive(
                new RaceOpening
                {
                    Map = track,
                    Laps = 0,
                    Car = "sovrin",
                }
            );
            var player = new Player(game, new PlayReport(TextWriter.Null), "bench", pictureFolder: null);
            var renderer = game.Get<Renderer>();
            renderer.MeasureCpuOnly = true;
            _ = new RacingDriver(player.Car);
            int drawCalls = 0;
            // 900 frames here and 1800 below.
            meter.Frames(game, FramesAMinute / 4, $"{track}.warming");
            // The callback runs before each step, so it reads the statistics that the step before
            // has left.
            meter.Frames(game, FramesAMinute / 2, track, () => drawCalls = Math.Max(drawCalls, renderer.Statistics.DrawCalls));
            meter.Print($"{track}.draw-calls.most", drawCalls, "calls");
            meter.Memory($"{track}.memory");
        }
    }
}
