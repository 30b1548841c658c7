using Movaria.Game.Cars;
using Movaria.Game.City.Traffic;
using Movaria.Game.Loading;
using Movaria.Game.Loading.Steps.Frontend;
using Movaria.Game.Loading.Steps.Map;
using Movaria.Game.Loading.Steps.PlayerCar;
using Movaria.Game.Loading.Steps.Services;
using Movaria.Game.Looks;
using Movaria.Game.Online;
using Movaria.Game.States;

namespace Movaria.Game.Tutorial;

/// <summary>The first drive of a new player, in a small town of its own.</summary>
public sealed class TutorialGameState() : LevelState(GameStateID.Tutorial)
{
    public override string TitleKey => "TUTORIAL_TITLE";

    public override bool WearsCar => true;

    public override bool HasServices => false;

    public override bool JudgesDriving => true;

    public override bool TeachesControls => true;

    public override string LeaveWarningKey => "TUTORIAL_LEAVE_WARNING";

    public override bool LogsLevels => false;

    protected override string ContainerAddress => TutorialFeature.ContainerAddress;

    private static ITutorialData Data => Game.Get<Assets>().Get<TutorialData>(TutorialData.Address);

    public override Journey Decide(Journey plan) =>
        plan with
        {
            MapName = Data.TutorialMapName,
            SceneName = Data.TutorialMapName,
            DayTime = DayTime.Day,
            GivenCar = Data.TutorialCarId,
        };

    public override void OnEnterState()
    {
        AnalyticsEventsHandler.LogTutorialStart();
        base.OnEnterState();
    }

    public override Task Restart()
    {
        AnalyticsEventsHandler.LogTutorialRestart();
        AnalyticsEventsHandler.LogTutorialStart();
        return base.Restart();
    }

    public override void OnGivenUp() => AnalyticsEventsHandler.LogTutorialCompleted(false);

    internal override ILoadSceneStep[] LoadSteps(string sceneName) =>
        [
            new ShowLoadingScreenStep(instant: false),
            new ShowPolicyPopupStep(),
            .. MapSteps(sceneName),
            .. CarSteps(new LoadTutorialCarStep()),
            new LoadTrafficStep(TrafficSettings.GENERAL_TRAFFIC_CONFIGURATION_PATH),
            new RefreshReflectionProbesStep(),
            new ActivateSystems(),
            new UpdateScenarioMaterialsProperties(),
            new HideLoadingScreenStep(),
            new InitRadioStep(),
        ];

    internal override ILoadSceneStep[] RestartSteps() => [.. RestartBegins(), new UnloadCarStep(), new LoadTutorialCarStep(), .. RestartEnds()];
}

/// <summary>The car of the first drive stands where the map begins.</summary>
internal sealed class LoadTutorialCarStep : ILoadSceneStep
{
    public void BeginAhead(LoadRun load)
    {
        if (CarsManager.Instance.GetVariation(load.Configuration.GivenCar) is { } car)
            load.Get<Driving.CarFactory>().Expect(car.Asset);
    }

    public async Task Run(LoadRun load)
    {
        await LoadCarStep.Bring(load, load.Configuration.GivenCar, movesHolder: false);

        // Whatever the player has made of his own car; nothing is saved.
        if (LevelManager.Instance.PlayerCar.Alive?.Object.Get<BaseCustomizableVehicle>() is not { } vehicle)
            return;
        var look = load.Get<Assets>().Get<TutorialData>(TutorialData.Address).TutorialDataContainer.TuningData;
        load.Get<VehicleTuningController>().SetupAltTuning(vehicle, look.CarPartCollection, look.PaintData);
    }
}
