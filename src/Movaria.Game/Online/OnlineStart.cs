using Movaria.Game.Core;
using Movaria.Game.Online.Providers;
using Movaria.Game.Online.Saves;

namespace Movaria.Game.Online;

internal sealed class OnlineStart : IStartSteps
{
    public IEnumerable<StartStep> Steps =>
        [
            new(StartPlace.OnlineServices, StartServices) { IsOptional = true },
            new(StartPlace.GameRoot, StartRoot) { IsOptional = true },
            new(StartPlace.DeviceInBreadcrumbs, _ => FaultlogBreadcrumbs.SetDeviceInfo()) { IsOptional = true },
            new(StartPlace.DebugLogger, _ => DebugFaultlogLogger.InitGO()) { IsOptional = true },
            new(StartPlace.ServiceModules, StartModules) { IsOptional = true },
            new(StartPlace.StartedEvent, _ => AnalyticsEvents.LogBoostrapInitializedEvent()) { IsOptional = true },
            new(StartPlace.DeviceInfo, game => game.Log.Info(DeviceInfo.Summary())) { IsOptional = true },
        ];

    private static void StartRoot(GameHost game)
    {
        // It takes requests from here on, also when no screen has made it.
        game.Get<CloudSaveKeeper>();
        GameRoot.InitGO();
    }

    private static void StartModules(GameHost game)
    {
        game.Get<DatabaseManager>();
        game.Get<RemoteConfigsManager>();
        game.Get<AnalyticsEventsManager>();
    }

    private static void StartServices(GameHost game)
    {
        // It listens from the moment it exists.
        game.Get<ErrorMonitoring>().SetErrorHandler(game.Get<IErrorHandler>());
        // Not awaited here: the start waits for the values where it applies them.
        game.Get<SocialModule>().ReadConfiguration().Forget();
    }
}
