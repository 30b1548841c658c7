/*
 * Starts the game on save folders with various troubles and checks the notice shown in the garage,
 * the message on leaving and the money. The tests prepare a folder and leave the rest to
 * AssertStart. One test instead runs two games on the same folder, where the second has to wait
 * until the first has ended.
 */
using Movaria.Game.Economy;
using Movaria.Game.Menus;
using Movaria.Game.Startup;
using Movaria.Game.Texts;

namespace Movaria.Game.Tests.Saving;

/// <summary>The whole game reaches the garage and says what is wrong.</summary>
public sealed class TroubledStartTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("movaria-start-").FullName;

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    // None of these folders has preferences, which must not make an old player a new one.
    [Theory]
    [InlineData("EconomyData", """{ "Version": 1, "EconomyData": { "Money": 77 } }""", 77, null)]
    [InlineData("EconomyData", """{ "Version": 2, "EconomyData": { "Money": 77 } }""", 77, "SAVE_NEWER_VERSION")]
    [InlineData("EconomyData", "", 10_000, "SAVE_LOST")]
    [InlineData("Liveries/tumble", "?", 10_000, "SAVE_LOST")]
    public void WithThisSave(string name, string content, int money, string? notice)
    {
        string file = Path.Combine(_folder, $"{name}.json");
        // A name such as "Liveries/tumble" lies in a subfolder, which must exist before the file
        // is written.
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllText(file, content);
        AssertStart(_folder, money, notice);
    }

    [Fact]
    public void WithAFolderThatCannotBeWritten()
    {
        // A file stands where a folder is needed, so the save folder can't be created, whatever
        // rights the user has.
        string file = Path.Combine(_folder, "file");
        File.WriteAllText(file, "");
        AssertStart(Path.Combine(file, "saves"), 10_000, "SAVE_FAILED");
    }

    [Fact]
    public void WhileAnotherGameRunsOnTheFolder_ItWritesNothingAndThenGoesOnFromThatGamesEnd()
    {
        using var first = new Shop(_folder);
        using var second = GameSetup.Create(new GameOptions { SaveFolder = _folder });
        var player = new Player(second, new PlayReport(TextWriter.Null), "", null);
        var start = player.Open<StartOpening>();
        Assert.True(second.StepUntil(() => player.Sees("SaveTryAgain")));
        // The first game hasn't ended a frame yet, so any record found here would come from the
        // second.
        Assert.Empty(Directory.GetFiles(_folder, "*.json"));

        first.Host.Step();
        first.Economy.AddMoney(5);
        // The first game must end before the click, because until then the second would meet the
        // same obstacle again.
        first.Dispose();
        second.Step();
        second.Finish(player.Click("SaveTryAgain"));
        second.Finish(start);

        // The 5 were earned after the second game's first attempt, so it must have read the
        // records after the retry.
        Assert.Equal(10_005, GameEconomyManager.Instance.GetMoney());
    }

    private static void AssertStart(string folder, int money, string? notice)
    {
        using var game = new StartedGame(new GarageOpening(), new GameOptions { SaveFolder = folder });
        game.Host.StepFor(0.5f);

        var player = new Player(game.Host, new PlayReport(TextWriter.Null), "", null);
        // Without a notice there must be no popup at all: Find then gives null, and so does the
        // expected text.
        Assert.Equal(notice is null ? null : Localized.Text(notice, folder), (player.Find("PopupMessage") as Label)?.Text);
        UIManager.ExecuteTransition(TopMasterElement.Action.Exit);
        game.Host.StepFor(1);
        // Only a newer save and a failed write change the farewell. After a loss the game can save
        // again, so the usual message is right.
        string saved = notice switch
        {
            "SAVE_NEWER_VERSION" => "EXIT_NEWER_VERSION",
            "SAVE_FAILED" => "EXIT_NOT_SAVED",
            _ => "EXIT_MESSAGE",
        };
        string expected = Localized.Text(saved, folder);
        Assert.Contains(player.Shown().OfType<Label>(), label => label.Text == expected);
        Assert.Equal(money, GameEconomyManager.Instance.GetMoney());
    }
}
