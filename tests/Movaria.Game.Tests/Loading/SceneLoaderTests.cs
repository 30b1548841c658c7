using Movaria.Game.Audio;
using Movaria.Game.City.Respawn;
using Movaria.Game.Loading;
using Movaria.Game.Loading.Steps.Map;
using Movaria.Game.Navigation;
using Movaria.Game.States;

namespace Movaria.Game.Tests.Loading;

public sealed class SceneLoaderTests : IDisposable
{
    private readonly StartedGame _game = StartedGame.InGarage();
    private readonly List<string> _heard = [];

    public SceneLoaderTests()
    {
        var messenger = Host.Get<Messenger>();
        messenger.Subscribe(Topics.Garage.VEHICLE_CONFIGURED, () => Hear("car"));
        messenger.Subscribe(Topics.Level.BEFORE_CAR_SPAWN, () => Hear("before car"));
        messenger.Subscribe(Topics.Level.HOT_RELOAD_RESET_UI, () => Hear("reset"));
        messenger.Subscribe(Topics.Level.LEVEL_INIT_COMPLETE, () => Hear("level"));
        messenger.Subscribe(Topics.Loading.LOADING_COMPLETE, () => _heard.Add($"complete {Configuration.GameStateID}"));
        Host.Get<Assets>().Add<SceneBuilder>("Yard", BuildYard);
        Host.Get<Assets>().Add<Template>(NavigationFeature.NavmarkOf("Yard"), static _ => { });
    }

    private static GameStateConfiguration Configuration => LevelManager.Instance.GameStateConfiguration;

    private GameHost Host => _game.Host;

    public void Dispose() => _game.Dispose();

    [Fact]
    public void TheReflectionsWaitForSomeFrames()
    {
        long frame = Host.Time.Frame;
        Host.Finish(RefreshReflectionProbesStep.WaitForFrames(3));
        Assert.InRange(Host.Time.Frame - frame, 3, 4);
    }

    [Fact]
    public void ARestartSwapsTheCarAndWakesTheNewOne_AndIsNotStartedTwice()
    {
        Enter("Yard");
        Host.Finish(SceneLoaderManager.Settled());
        Assert.Equal(["before car", "car", "level", "complete OffRoad"], _heard);
        var first = LevelManager.Instance.PlayerCar!;
        Assert.Equal(20, first.Transform.Position.X, 0.1f);

        _heard.Clear();
        var restart = SceneLoaderManager.HotReloadMission();
        SceneLoaderManager.HotReloadMission().Forget();
        Assert.False(SceneLoaderManager.IsLoading);
        Host.Finish(restart);

        Assert.Equal(["before car", "car", "reset", "level", "complete OffRoad"], _heard);
        Assert.False(first.IsAlive);
        Assert.True(LevelManager.Instance.PlayerCar!.IsAwake);
        AssertThePlayerIsInControl();
        Assert.Empty(_game.Complaints);

        GameStateManager.Instance.Plan = new Journey { Mission = 3, NumberOfMissions = 3 };
        SceneLoaderManager.HotReloadNextMission().Forget();
        Assert.True(GameStateManager.Instance.IsGarageState);
    }

    [Theory]
    [InlineData("Unknown")]
    [InlineData("Empty")]
    [InlineData("Endless")]
    [InlineData("Yard", "no such car")]
    public void ALevelThatCannotBeBuiltLeadsToTheGarage_AndThePlayerIsTold(string scene, string car = "")
    {
        Host.Get<Assets>().Add<SceneBuilder>("Empty", static (_, _) => Task.CompletedTask);
        Host.Get<Assets>().Add<SceneBuilder>("Endless", static (_, _) => new TaskCompletionSource().Task);
        GameStateManager.Instance.Plan = new Journey { GivenCar = car };

        Enter(scene);
        // Long frames, so that the limits pass quickly.
        for (int frame = 0; SceneLoaderManager.IsRunning && frame < 5_000; frame++)
            Host.Step(0.5f);

        Assert.Equal(["complete Garage"], _heard.Where(news => news.StartsWith("complete", StringComparison.Ordinal)));
        Assert.Contains(_game.Complaints, entry => entry.Message == "The level could not be loaded");
        Assert.NotNull(Host.Get<UiRoot>().Popups.Current);
        Assert.Null(Host.Failure);
        AssertThePlayerIsInControl();
    }

    [Theory]
    [InlineData("ShowLoadingScreenStep")]
    [InlineData("LoadSceneAssetStep")]
    [InlineData("LoadCarStep")]
    [InlineData("HideLoadingScreenStep")]
    public void ANewLoadEndsTheOldOneQuietly(string during)
    {
        bool isThere = false;
        Host.Log.Written += entry => isThere |= entry.Message.Contains($"Started step {during}");
        Enter("Yard");
        Assert.True(Host.StepUntil(() => isThere));

        GameStateManager.Instance.LoadMainMenu();
        Host.Finish(SceneLoaderManager.Settled());

        Assert.DoesNotContain("complete OffRoad", _heard);
        Assert.Single(_heard, "complete Garage");
        Assert.Equal(SceneNames.GARAGE, Assert.Single(Host.World.Scenes.ToArray()).Name);
        Assert.Empty(_game.Complaints);
        AssertThePlayerIsInControl();
    }

    [Fact]
    public void InLongFramesTooTheWorldGoesOnlyWhenTheScreenHasFadedIn()
    {
        Enter("Yard");
        for (int frame = 0; !Host.Get<PictureModule>().Covered.Any && frame < 20; frame++)
            Host.Step(0.4f);

        Assert.Equal(1, LoadingScreenController.Instance.Object.GetRequired<Screen>().Content.Opacity, 0.02f);
    }

    private static Task BuildYard(Scene scene, CancellationToken cancel)
    {
        var (start, spare) = (scene.Create("Start", at: Pose.At(new Vector3(20, 0, 0))), scene.Create("Spare"));
        scene.Create("Spawn points").Add(new SpawningSystem { SpawningPoints = [start.Transform, spare.Transform] });
        return Task.CompletedTask;
    }

    private static void Enter(string scene)
    {
        LevelManager.Instance.SetMap(scene);
        GameStateManager.Instance.ChangeState(new YardDrive());
    }

    private void Hear(string news)
    {
        if (!GameStateManager.Instance.IsGarageState)
            _heard.Add(news);
    }

    private void AssertThePlayerIsInControl()
    {
        Host.StepFor(0.1f);
        Assert.False(SceneLoaderManager.IsLoading || LoadingScreenController.IsShowing || Host.Busy.Any);
        Assert.False(AudioManager.Instance.IsMasterMuted());
        Assert.True(Host.Get<UiRoot>().TakesInput);
    }

    /// <summary>A new mode needs no change anywhere else.</summary>
    private sealed class YardDrive() : LevelState(GameStateID.OffRoad);
}
