using Movaria.Game.Startup;
using Movaria.Game.States;
using Movaria.Game.Tutorial;

namespace Movaria.Game.Tests.Tutorial;

/// <summary>The very first start, past intro and consent.</summary>
public sealed class NewcomerTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("movaria-newcomer-").FullName;

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    [Fact]
    public void A_first_drive_that_cannot_be_loaded_is_tried_once()
    {
        using (var game = Create(_folder))
        {
            string map = game.Get<Assets>().Get<TutorialData>(TutorialData.Address).TutorialMapName;
            game.Get<Assets>().Add<SceneBuilder>(map, static (_, _) => throw new InvalidDataException());
            GetPastConsent(game);
            Assert.True(game.StepUntil(() => GameStateManager.Instance.IsGarageState, atMost: 60));
        }

        using var next = Create(_folder);
        next.Finish(new StartOpening().Open(next));
        Assert.True(GameStateManager.Instance.IsGarageState);
    }

    [Fact]
    public void Enter_closes_the_message_that_his_folder_cannot_be_written()
    {
        string file = Path.Combine(_folder, "file");
        File.WriteAllText(file, "");
        using var game = Create(Path.Combine(file, "saves"));
        var player = GetPastConsent(game);
        Assert.True(game.StepUntil(() => player.Sees("PopupYes"), atMost: 60));
        game.StepFor(3);
        game.Finish(player.Press(Key.Enter));
        game.StepFor(1);
        Assert.False(player.Sees("PopupYes"));
    }

    private static GameHost Create(string folder) => GameSetup.Create(new GameOptions { SaveFolder = folder, GreetsPlayer = true });

    private static Player GetPastConsent(GameHost game)
    {
        var player = new Player(game, new PlayReport(TextWriter.Null), "", null);
        player.Open<StartOpening>().Forget();
        Assert.True(game.StepUntil(() => player.Sees("Intro")));
        game.StepFor(1);
        game.Finish(player.Press(Key.Enter));
        Assert.True(game.StepUntil(() => player.Sees("AcceptPrivacy"), atMost: 60));
        game.StepFor(1);
        game.Finish(player.Press(Key.Enter));
        return player;
    }
}
