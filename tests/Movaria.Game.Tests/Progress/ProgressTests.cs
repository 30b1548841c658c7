using Movaria.Game.Progress;
using Movaria.Game.Progress.Experience;
using Movaria.Game.Progress.Unlocks;
using Movaria.Game.Saving;
using Movaria.Game.Startup;

namespace Movaria.Game.Tests.Progress;

public sealed class ProgressTests
{
    private static readonly UnlockablesConfig Unlocks = new([new("vans", 0), new("buses", 20), new("buses", 25), new("", 1)]);

    [Fact]
    public void EveryMetreIsKeptAndEveryTenKilometresAreReported()
    {
        using var game = GameSetup.Create();
        List<string> reports = [];
        game.Log.Written += entry => reports.Add(entry.Message);
        var record = PersistentDataManager.Instance.GetData<LeaderboardData>();
        record.distanceDriven = 50_005;
        var leaderboards = LeaderboardManager.InitGO();

        for (int metre = 0; metre < 16_000; metre++)
            leaderboards.IncreaseDistanceDrive(0.001);

        Assert.Equal(50_021, record.distanceDriven, precision: 3);
        Assert.Equal(["Score on distance-driven: 50005", "Score on distance-driven: 50015"], reports);
    }

    [Fact]
    public void OfEachTrackTheBestLapStays()
    {
        using var game = GameSetup.Create();
        var leaderboards = LeaderboardManager.InitGO();

        foreach (int lap in (int[])[62_000, 61_340, 65_000])
            leaderboards.UpdateRacetrackScore(lap, LeaderboardId.RaceTrack_02);

        Assert.Equal(61.34, leaderboards.GetBestLap(LeaderboardId.RaceTrack_02)?.TotalSeconds);
        Assert.Null(leaderboards.GetBestLap(LeaderboardId.RaceTrack_01));
    }

    [Theory]
    [InlineData(0, 300, 3, 50, 892)]
    [InlineData(3, 10_000, 3, 0, 250)]
    public void ExperienceCarriesOverUpToTheLastLevel(int maxLevel, int earned, int level, int left, int toLevelFive)
    {
        var progression = new ProgressionSystem(new PolynomialExperienceFormula(MaxLevel: maxLevel));

        progression.AddXp(earned, out int gained);

        Assert.Equal((level, level - 1, left), (progression.Level, gained, progression.CurrentXp));
        Assert.Equal(toLevelFive, progression.GetCumulativeXpForLevel(5));
    }

    [Fact]
    public void A_level_gained_in_a_scene_is_told_once_with_what_the_next_one_needs()
    {
        using var game = new GameHost();
        List<int> levels = [];
        List<(int, int)> steps = [];
        var progression = game.World.Create("Player").Add(new ProgressionComponent { StartXp = 20 });
        progression.OnLevelUp += levels.Add;
        progression.OnXpChanged += (now, needed) => steps.Add((now, needed));
        game.Step();

        Assert.Equal((0, 2), (progression.AddXp(0), progression.AddXp(280)));
        Assert.Equal((252, 50 / 252f), (progression.GetXpToNextLevel(), progression.Model.GetProgressToNextLevel()));
        progression.SetLevel(1);
        progression.SetFormula(new PolynomialExperienceFormula(MaxLevel: 1));
        Assert.Equal((0, 1f), (progression.GetXpToNextLevel(), progression.Model.GetProgressToNextLevel()));
        Assert.Equal([3, 1], levels);
        Assert.Equal([(20, 100), (50, 252), (0, 100), (0, 0)], steps);
    }

    [Theory]
    [InlineData("vans", 1, 1)]
    [InlineData("buses", 20, 2)]
    [InlineData("boats", -1, 2)]
    [InlineData(" ", -1, 2)]
    public void The_table_tells_what_opens_when(string id, int stars, int openByThen) =>
        Assert.Equal(
            (stars, openByThen),
            (Unlocks.GetUnlockLevel(id), Unlocks.GetUnlockedIds(Math.Abs(stars) == 1 && id != "vans" ? 25 : stars).Count)
        );
}
