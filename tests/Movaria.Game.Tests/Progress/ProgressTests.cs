using Movaria.Game.Progress;
using Movaria.Game.Progress.Experience;
using Movaria.Game.Saving;
using Movaria.Game.Startup;

namespace Movaria.Game.Tests.Progress;

public sealed class ProgressTests
{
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
        Assert.Equal(["Score on distance-driven: 50010", "Score on distance-driven: 50020"], reports);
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
}
