using Movaria.Game.Cars.Ownership;
using Movaria.Game.Core;
using Movaria.Game.Loading;
using Movaria.Game.Loading.Steps.Frontend;
using Movaria.Game.States;

namespace Movaria.Game.Startup;

public sealed partial class Bootstrap
{
    // Only what takes several features. All else is brought by its own.
    private IEnumerable<StartStep> OwnSteps =>
        [
            new(StartPlace.LoadingScreen, _ => ShowLoadingScreen()),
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
            new(StartPlace.FirstState, _ => GameStateManager.InitGO(GreetsPlayer && Configuration.FirstEntryRemoteConfig.ShowTutorial)),
        ];

    private async Task ShowLoadingScreen()
    {
        await new ShowLoadingScreenStep(instant: true).Run(new LoadRun(_game, UntilDestroyed));
        // The player sees it before anything slow begins.
        await Wait.NextFrame();
        await Wait.EndOfFrame();
    }
}
