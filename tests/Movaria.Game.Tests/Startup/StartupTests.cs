/*
 * Checks the choice of the first graphics quality and how the start deals with failures. A step
 * that the game can do without is logged and passed over, while missing content or a scene that
 * cannot be built ends the start with an exception.
 */
using Movaria.Game.Core;
using Movaria.Game.Startup;
using Movaria.Game.States;

namespace Movaria.Game.Tests.Startup;

public sealed class StartupTests
{
    /// <summary>
    /// The lower of the two levels counts: 64,000 MB would allow more, but 3 processors give 1. The
    /// first two cases lie on either side of the limit at 3,500 MB. Zero megabytes does not pull
    /// the level down to 0; the 4 processors decide.
    /// </summary>
    [Theory]
    [InlineData(3_499, 16, 0)]
    [InlineData(3_500, 2, 1)]
    [InlineData(64_000, 3, 1)]
    [InlineData(7_800, 8, 2)]
    [InlineData(15_800, 8, 3)]
    [InlineData(0, 4, 2)]
    public void TheWeakerOfMemoryAndProcessorsChoosesTheFirstQuality(int megabytes, int processors, int expected)
    {
        using var game = new GameHost();
        var table = game.Get<Assets>().Get<AutoQualitySelectionConfiguration>(AutoQualitySelectionConfiguration.Address);

        Assert.Equal(expected, table.GetQualityLevel(megabytes, processors));
    }

    [Fact]
    public void AStepThatTheGameCanDoWithoutIsLoggedAndSkipped()
    {
        var broken = new AutoQualitySelectionConfiguration(null!, 0);
        // The StartedGame constructor runs the whole opening, so the broken table has to be put in
        // place through prepare.
        using var game = new StartedGame(new StartOpening(), prepare: host =>
            host.Get<Assets>().Add(AutoQualitySelectionConfiguration.Address, broken)
        );

        Assert.True(GameStateManager.Instance.IsGarageState);
        Assert.Contains(nameof(StartPlace.FirstQuality), Assert.Single(game.Complaints).Message);
    }

    [Fact]
    public void WithoutItsContentTheGameNamesTheFolderThatIsMissing()
    {
        string folder = Path.Combine(Path.GetTempPath(), "no-such-folder", "content");
        var fault = Assert.Throws<DirectoryNotFoundException>(() => GameSetup.Create(new GameOptions { ContentFolder = folder }));
        Assert.Contains(folder, fault.Message);
    }

    [Theory]
    [InlineData(SceneNames.LOADING_SCREEN_SCENE)]
    [InlineData(SceneNames.GARAGE)]
    public void WithoutAWayIntoTheGarageTheStartFailsInsteadOfHanging(string scene)
    {
        using var game = GameSetup.Create();
        game.Get<Assets>().Add<SceneBuilder>(scene, static (_, _) => throw new InvalidDataException());

        // Finish has to pass on the builder's exception. A start that merely waited for the garage
        // would not return.
        Assert.Throws<InvalidDataException>(() => game.Finish(new StartOpening().Open(game)));
    }
}
