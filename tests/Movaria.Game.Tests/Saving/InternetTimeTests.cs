using Movaria.Game.Saving;
using Movaria.Game.Startup;

namespace Movaria.Game.Tests.Saving;

public sealed class InternetTimeTests : IDisposable
{
    private static readonly DateTimeOffset Evening = new(2026, 3, 10, 23, 59, 50, TimeSpan.Zero);

    private readonly DirectoryInfo _saves = Directory.CreateTempSubdirectory();

    public void Dispose() => _saves.Delete(recursive: true);

    [Fact]
    public void A_clock_set_back_stands_still_until_time_has_caught_up_also_after_a_restart()
    {
        using (var game = Start(Evening, out var time))
        {
            game.StepFor(15);
            Assert.Equal(new DateTime(2026, 3, 11, 0, 0, 5), time.UtcNow, TimeSpan.FromSeconds(0.1));
            game.Get<ScriptedCalendar>().Set(Evening.AddDays(-1));
            game.StepFor(15);
            Assert.Equal(11, time.UtcNow.Day);
        }

        using var next = Start(Evening, out var later);
        Assert.Equal(11, later.UtcNow.Day);
        next.Get<ScriptedCalendar>().Set(Evening.AddDays(1));
        Assert.Equal(Evening.AddDays(1).UtcDateTime, later.UtcNow);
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
        time.OnInitialized += () => heard.Add("late");
        time.SubscribeInitializedOnce(() => heard.Add("last"));

        Assert.Equal(["once", "early", "late", "last"], heard);
    }

    private GameHost Start(DateTimeOffset now, out InternetTime time)
    {
        var game = GameSetup.Create(new GameOptions { SaveFolder = _saves.FullName });
        game.Get<ScriptedCalendar>().Set(now);
        time = game.Get<InternetTime>();
        time.EnsureAccurateAsync(5);
        return game;
    }
}
