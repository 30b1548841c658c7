/*
 * Plays a script against a freshly made game for each of its days and gathers the results in one
 * report. Run hands the calendar's reading at the end of one day, plus a day, to the next. RunDay
 * starts the script, then steps the game frame by frame until the script ends, the game quits or
 * the time is up, and only then judges the end, the sound and the log. Complaints are counted
 * through a handler on the log of this game and of those that the player brings along.
 */
using System.Diagnostics;
using Movaria.Engine.Window;

namespace Movaria.Engine.Playing;

/// <summary>Runs a play to its end. Whatever the game logs as a warning or an error meanwhile fails it.</summary>
public static class PlayRunner
{
    /// <summary>A quarter of a second, of the stopwatch.</summary>
    private static readonly long MostMadeUp = Stopwatch.Frequency / 4;

    public static PlayReport Run(Play play, Func<GameHost> createGame, string? pictureFolder, TextWriter output)
    {
        var report = new PlayReport(output);
        var evening = RunDay(play, play.Run, CommandName.Of(play), createGame, pictureFolder, report);
        // The index starts at 0 for the second day, so its name ends in "-day-2"; recordings and
        // pictures of different days thus don't overwrite each other.
        foreach (var (index, nextDay) in play.NextDays.Index())
            evening = RunDay(play, nextDay, $"{CommandName.Of(play)}-day-{index + 2}", createGame, pictureFolder, report, evening.AddDays(1));
        return report;
    }

    /// <returns>The date and time at its end.</returns>
    private static DateTimeOffset RunDay(
        Play play,
        Func<Player, Task> run,
        string name,
        Func<GameHost> createGame,
        string? pictureFolder,
        PlayReport report,
        DateTimeOffset? date = null
    )
    {
        using var game = createGame();
        var calendar = game.Get<ScriptedCalendar>();
        calendar.Set(date ?? calendar.GetUtcNow());
        var player = new Player(game, report, name, pictureFolder);
        int complaints = 0;
        game.Log.Written += Hear;

        var sound = game.Get<SoundModule>();
        if (pictureFolder is not null)
            sound.Recorder?.WriteTo(Path.Combine(pictureFolder, $"{name}.wav"));

        var display = game.Get<Display>();
        bool isWatched = display.Kind == DisplayKind.Window;
        display.IsEverSeen = isWatched || pictureFolder is not null || play.DrawsEveryFrame;
        using var drawn = play.DrawsEveryFrame ? display.PictureWanted.Take() : null;
        // Runs up to the script's first unfinished await; the rest goes on while the loop below
        // steps the game.
        var script = run(player);
        long start = Stopwatch.GetTimestamp();
        // The limit is held against the game's own clock, so a play that needn't keep real time
        // may be over much sooner. Quitting ends the loop unless the play is meant to quit.
        while (!script.IsCompleted && (!game.IsQuitting || play.Quits) && game.Time.RealNow < play.TimeLimit)
        {
            game.Step(player.FrameSeconds);
            player.StepOthers(Hear);
            if (!isWatched && !play.KeepsRealTime)
                continue;
            // At 1/60 s a frame, one that is 10 ms late is made up by shorter waits; after a stall
            // of 2 s only a quarter of a second, about 15 frames, is.
            FrameLimit.Wait(start, player.FrameSeconds);
            // The next frames make up for a late one, or the game's clock would fall ever farther behind.
            start = Math.Max(start + (long)(player.FrameSeconds * Stopwatch.Frequency), Stopwatch.GetTimestamp() - MostMadeUp);
        }

        // A task wraps what its script threw, hence the inner exception. Without one, a script
        // still unfinished or cancelled fails the check below.
        if (script.Exception?.InnerException is { } failure)
            report.Add(failure is PlayException ? failure.Message : failure.ToString(), false);
        else
            report.Add($"the play has reached its end ({game.Time.RealNow:0} of {play.TimeLimit:0} s)", script.IsCompletedSuccessfully);
        JudgeSound(play, sound, report);
        player.EndOthers(Hear);
        game.Log.Written -= Hear;
        report.Add("nothing in the log", complaints == 0);
        return calendar.GetUtcNow();

        void Hear(LogEntry entry)
        {
            if (entry.Level == LogLevel.Info || player.Expects(entry))
                return;
            Interlocked.Increment(ref complaints);
            report.Note(entry.ToString());
        }
    }

    private static void JudgeSound(Play play, SoundModule sound, PlayReport report)
    {
        // Without a recorder, or when the mixer has started nothing, sound is not judged at all. A
        // silent play skips only the loudness check.
        if (sound.Recorder is not { Whole: var whole } || sound.Mixer.Started == 0)
            return;

        if (!play.IsSilent)
            report.Add($"there is sound ({whole.Loudness:0} dB)", !whole.IsSilent);
        report.Add($"the sound is clean (peak {whole.Peak:0.0} dB)", whole.Peak < 0 && sound.Mixer.Faults == 0);
    }
}

/// <summary>The play can't go on: what it waited for or wanted to click isn't there.</summary>
public sealed class PlayException(string message) : Exception(message);
