using Movaria.Game.Cars.Ownership;
using Movaria.Game.Core;
using Movaria.Game.Loading;
using Movaria.Game.Loading.Steps.Frontend;
using Movaria.Game.Startup.Intro;
using Movaria.Game.Startup.Packs;
using Movaria.Game.States;

namespace Movaria.Game.Startup;

public sealed partial class Bootstrap
{
    private IntroCutsceneScreen? _intro;

    // Only what takes several features. All else is brought by its own.
    private IEnumerable<StartStep> OwnSteps =>
        [
            new(StartPlace.LoadingScreen, _ => ShowFirstPicture()),
            new(StartPlace.Renderer, game => game.Get<RendererMaker>().Prepare().Forget()),
            new(StartPlace.Stopwatch, _ => _watch.Start()) { IsOptional = true },
            new(StartPlace.Records, _ => SaveNotices.InitGO().OpenRecords()),
            new(StartPlace.ContentNotices, _ => ContentNotices.InitGO()) { IsOptional = true },
            new(StartPlace.RemoteConfiguration, _ => ApplyRemoteConfiguration()) { IsOptional = true },
            new(StartPlace.FirstQuality, _ => AutoSetQuality()) { IsOptional = true },
            new(StartPlace.BatterySaver, _ => BatterySaver.InitGO()) { IsOptional = true },
            new(StartPlace.Inventory, _ => InventoryManager.InitGO(Configuration.FirstEntryRemoteConfig.SelectStartingCar)),
            new(StartPlace.Duration, _ => Log.Info($"BOOTSTRAP: It took {_watch.ElapsedMilliseconds} ms to initialize")) { IsOptional = true },
            new(StartPlace.StartingMoney, _ => SetStartingMoney()) { IsOptional = true },
            new(StartPlace.FirstState, _ => StartsGame ? EnterGame() : Task.CompletedTask),
        ];

    private bool IsFirstStart => GreetsPlayer && _game.Get<GameSessionInfo>().FirstGameSession;

    private async Task ShowFirstPicture()
    {
        if (IsFirstStart)
            _intro = _game.World.Create("Intro").Add(new IntroCutsceneScreen());
        else
            await ShowLoadingScreen();
        // The player sees it before anything slow begins.
        await Wait.NextFrame();
        await Wait.EndOfFrame();
    }

    private Task ShowLoadingScreen() => new ShowLoadingScreenStep(instant: true).Run(new LoadRun(_game, UntilDestroyed));

    /// <summary>Not before all that the game needs has started, whoever asks for it.</summary>
    public async Task StartGame()
    {
        await Finished;
        EnterFirstState();
    }

    // On a first start this is where the intro ends, and what it has not covered of making the textures is shown.
    private async Task EnterGame()
    {
        if (_intro.Alive is { } intro)
        {
            foreach (string pack in PADUtils.GetCustomAssetPacks())
                _game.Get<IAssetPacks>().Fetch(pack);
            intro.CanSkip = true;
            await intro.Finished;
            await BringPacks();
            await ShowLoadingScreen();
            // Making the packs leaves garbage several times their size. It is collected here, because the first level needs
            // the memory.
            _game.Get<GarbageSweep>().Run();
            intro.Object.Destroy();
        }

        EnterFirstState();
    }

    private void EnterFirstState() => GameStateManager.InitGO(GreetsPlayer && Configuration.FirstEntryRemoteConfig.ShowTutorial);

    private async Task BringPacks()
    {
        var packs = _game.Get<IAssetPacks>();
        if (PADUtils.AllContentIsReady(packs))
            return;

        var screen = _game.World.Create("Asset packs").Add(new UIDownloadAssetPacksScreen(packs));
        await screen.DownloadAssetPacks();
        screen.Object.Destroy();
    }
}
