/*
 * Drives the game's clock through a scripted calendar and checks what UtcNow answers after that
 * calendar jumps, after a server's correction and after a restart. Start builds a game on the save
 * folder, sets the calendar and only then initialises the time. A second Start within a test
 * therefore plays a restart that meets what the first game has saved. xUnit makes a new instance
 * for each test, so the games of one test share a folder and those of different tests don't.
 */
using Movaria.Game.Saving;
using Movaria.Game.Startup;

namespace Movaria.Game.Tests.Saving;

public sealed class InternetTimeTests : IDisposable
{
    /// <summary>
    /// Ten seconds before midnight, so that 15 seconds of play end at 00:00:05 on the next day.
    /// </summary>
    private static readonly DateTimeOffset Evening = new(2026, 3, 10, 23, 59, 50, TimeSpan.Zero);

    private readonly DirectoryInfo _saves = Directory.CreateTempSubdirectory();

    public void Dispose() => _saves.Delete(recursive: true);

    [Fact]
    public void After_a_clock_was_set_back_the_time_stands_still_until_real_time_has_caught_up_also_after_a_restart()
    {
        var midnight = new DateTime(2026, 3, 11);
        using (var game = Start(Evening, out var time))
        {
            game.StepFor(15);
            Assert.Equal(midnight.AddSeconds(5), time.UtcNow, TimeSpan.FromSeconds(0.1));
            // The calendar is now a day behind the time already given out, and 15 more seconds
            // don't close that gap.
            game.Get<ScriptedCalendar>().Set(Evening.AddDays(-1));
            game.StepFor(15);
            Assert.Equal(midnight.AddSeconds(5), time.UtcNow, TimeSpan.FromSeconds(0.1));
        }

        using var next = Start(Evening.AddHours(-1), out var later);
        Assert.Equal(midnight.AddSeconds(5), later.UtcNow, TimeSpan.FromSeconds(0.1));
        next.Get<ScriptedCalendar>().Set(Evening.AddHours(1));
        Assert.Equal(Evening.AddHours(1).UtcDateTime, later.UtcNow);
    }

    [Fact]
    public void A_clock_that_was_wrong_by_years_stops_the_time_for_a_week_at_most()
    {
        var wrong = Evening.AddYears(10);
        using (Start(wrong, out var ahead))
            _ = ahead.UtcNow;
        for (int day = 0; day < 9; day++)
        {
            using var game = Start(Evening.AddDays(day), out var time);
            // Days 0 to 7 expect the wrong time unchanged. Day 8 expects it one day further, so
            // the time runs on from where it stood and doesn't fall back to the real date.
            Assert.Equal(wrong.AddDays(Math.Max(day - 7, 0)).UtcDateTime, time.UtcNow, TimeSpan.FromMinutes(1));
        }
    }

    [Fact]
    public void Subscribers_hear_once_that_the_time_is_known()
    {
        using var game = GameSetup.Create();
        var time = game.Get<InternetTime>();
        var heard = new List<string>();
        time.SubscribeInitializedOnce(() => heard.Add("gone")).Dispose();
        using var once = time.SubscribeInitializedOnce(() => heard.Add("once"));
        time.OnInitialized += () => heard.Add("early");

        time.EnsureAccurateAsync(0);
        time.EnsureAccurateAsync(0);
        // The time is known by now, so these two are called while they subscribe.
        time.OnInitialized += () => heard.Add("late");
        time.SubscribeInitializedOnce(() => heard.Add("last"));

        Assert.Equal(["once", "early", "late", "last"], heard);
    }

    [Fact]
    public void A_server_sets_the_clock_and_can_do_no_lasting_harm()
    {
        using (var game = Start(Evening, out var time))
        {
            time.Correct(TimeSpan.FromHours(2));
            Assert.Equal(Evening.AddHours(2).UtcDateTime, time.UtcNow);
            // Ten years would unlock and lock all kinds of things. Who is online is still compared by that clock.
            time.Correct(TimeSpan.FromDays(3650));
            Assert.Equal(Evening.AddHours(2).UtcDateTime, time.UtcNow);
            Assert.Equal(Evening.AddDays(3650).ToUnixTimeMilliseconds(), time.UnixTimeMilliseconds);
            // The largest correction that Evening can take: one second of play later the sum would
            // pass DateTimeOffset.MaxValue.
            time.Correct(DateTimeOffset.MaxValue - Evening);
            game.StepFor(1);
            Assert.Equal(Evening.AddSeconds(1).ToUnixTimeMilliseconds(), time.UnixTimeMilliseconds, 100.0);
        }

        // An hour after Evening is still earlier than the corrected time of the first game, so
        // this fails if a server's correction is remembered as time already reached.
        using var next = Start(Evening.AddHours(1), out var later);
        Assert.Equal(Evening.AddHours(1).UtcDateTime, later.UtcNow);
    }

    [Fact]
    public void The_next_midnight_is_never_now()
    {
        var midnight = new DateTime(2024, 3, 11);
        Assert.Equal(midnight, InternetTime.GetNextUtcMidnight(midnight.AddSeconds(-1)));
        Assert.Equal(midnight.AddDays(1), InternetTime.GetNextUtcMidnight(midnight));
    }

    [Fact]
    public void A_server_knows_the_time_also_when_the_clock_was_set_back()
    {
        using var game = Start(Evening, out var time);
        Assert.Equal(Evening.UtcDateTime, time.UtcNow);
        game.Get<ScriptedCalendar>().Set(Evening.AddHours(-5));
        // The five hours make up for the calendar's step back, so the minute that follows counts
        // in full.
        time.Correct(TimeSpan.FromHours(5));
        game.StepFor(60);
        Assert.Equal(Evening.AddMinutes(1).UtcDateTime, time.UtcNow, TimeSpan.FromSeconds(0.1));
    }

    /// <summary>
    /// The caller owns the game and must dispose it before the next start on the same folder.
    /// </summary>
    private GameHost Start(DateTimeOffset now, out InternetTime time)
    {
        var game = GameSetup.Create(new GameOptions { SaveFolder = _saves.FullName });
        game.Get<ScriptedCalendar>().Set(now);
        time = game.Get<InternetTime>();
        time.EnsureAccurateAsync(5);
        return game;
    }
}
