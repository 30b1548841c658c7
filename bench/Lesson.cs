/*
 * Opens a lesson and lets a scripted driver follow its route, first for 360 frames of warming and
 * then for the 3600 that are measured. The same callback moves the driver and watches the
 * instructor in both parts.
 */
using Movaria.Game.City;
using Movaria.Game.City.Traffic;
using Movaria.Game.Lessons;
using Movaria.Game.Lessons.Guidance;
using Movaria.Plays.Driving;
using Movaria.Plays.Lessons;
using Movaria.Rendering;

namespace Movaria.Bench;

/// <summary>A minute of a driving lesson: the instructor speaks every few seconds, and rules watch the driver.</summary>
internal sealed class Lesson : WorstCase
{
    private const int FramesAMinute = 3600;

    public override void Run(Meter meter)
    {
        using var game = Meter.StartDrive(new LessonOpening { Number = 2 });
        var player = new Player(game, new PlayReport(TextWriter.Null), "bench", pictureFolder: null);
        game.Finish(game.Get<WalkerLooks>().Make());
        game.Get<Renderer>().MeasureCpuOnly = true;
        game.Finish(player.GetReadyForLesson());

        var (instructor, hints) = (game.World.Find<Instructor>()!, 0);
        (Advice?, Advice?) said = default;
        // The course is built from the player's route, after the player has been made ready for
        // the lesson.
        var driver = new ScriptedDriver(player, Course.Through([.. player.Route.Nodes.Select(node => node.worldPosition)], CityMap.Instance.Network));
        meter.Frames(game, FramesAMinute / 10, "warming", Drive);
        meter.Frames(game, FramesAMinute, eachFrame: Drive);
        meter.Print("hints", hints, "hints");
        meter.Print("driven", driver.Along, "m");
        meter.Print("mistakes", MissionManager.Instance.MistakesMade, "mistakes");

        void Drive()
        {
            driver.Step();
            // Counts a change in either kind of advice, two at once as one, and advice that ends
            // as well. The count begins while warming, so it covers 3960 frames.
            hints += said == (instructor.Way, instructor.Care) ? 0 : 1;
            said = (instructor.Way, instructor.Care);
        }
    }
}
