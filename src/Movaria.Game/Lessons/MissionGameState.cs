/*
 * Describes the level state for lessons and exams: how it presents itself, which car and time of
 * day it gets, and which steps load or restart it. Decide turns a plan into the journey to drive,
 * where the mission's own settings win over the player's. LoadSteps builds everything from the map
 * up, while RestartSteps lists no map steps and replaces the lesson and the car.
 */
using Movaria.Game.Cars;
using Movaria.Game.City.Traffic;
using Movaria.Game.Lessons.Loading;
using Movaria.Game.Lessons.Results;
using Movaria.Game.Loading;
using Movaria.Game.Loading.Steps;
using Movaria.Game.Loading.Steps.Frontend;
using Movaria.Game.Loading.Steps.Map;
using Movaria.Game.Loading.Steps.PlayerCar;
using Movaria.Game.Loading.Steps.Services;
using Movaria.Game.States;

namespace Movaria.Game.Lessons;

/// <summary>Lessons and exams.</summary>
public sealed class MissionGameState() : LevelState(GameStateID.Missions)
{
    public override ModeCard Card => new(1, "menus/lessons", Symbol.School, "MISSIONS");

    public override string TitleKey => "MISSIONS";

    public override string LeaveWarningKey => "WARNING_MESSAGE_MISSION";

    public override bool JudgesDriving => true;

    public override bool StartsEngine => false;

    public override bool HasInstructor => !MissionUtils.IsExam;

    /// <summary>
    /// Also true while there is no MissionManager at all, since null doesn't match the pattern.
    /// </summary>
    public override bool AwaitsOpeningShot => MissionManager.InstanceOrNull is not { InMission: true };

    public override int Route => Configuration.Mission;

    /// <summary>
    /// Goes by the plan, whereas Route and LentCar go by the configuration of this level.
    /// </summary>
    public override CarCategory? RequiredCarCategory => MissionUtils.GetCarCategory(GameStateManager.Plan);

    public override TestDriveCarData? LentCar => MissionUtils.GetLentCar(Configuration.Journey);

    public override string? TrailerPrefab => MissionUtils.GetMissionConfigFromCurrentGameState()?.TrailerPrefab;

    /// <summary>
    /// If the mission is set at night and the plan says day, the result is night. Where the
    /// mission's configuration or lent car is missing, the plan's own value stays.
    /// </summary>
    public override Journey Decide(Journey plan) =>
        plan with
        {
            DayTime = MissionUtils.GetMissionConfig(plan)?.DayTime ?? plan.DayTime,
            GivenCar = MissionUtils.GetLentCar(plan)?.CarId ?? plan.GivenCar,
        };

    public override void OnEnterState()
    {
        Game.Log.Info($"{Configuration.MapName} : {Configuration.DayTime} : {Configuration.Mission}");
        base.OnEnterState();
    }

    public override void OnExitState() => Game.Get<Messenger>().Publish(Topics.Level.MISSION_STATE_EXIT);

    public override void AddScreens(SceneObject container) => LessonScreens.AddTo(container);

    // The lesson sets the spawn point, and the HUD stays away until its opening shot is over.
    internal override ILoadSceneStep[] LoadSteps(string sceneName) =>
        [
            new ShowLoadingScreenStep(instant: false),
            new ShowPolicyPopupStep(),
            .. MapSteps(sceneName),
            new LoadMissionsStep(),
            .. CarSteps(new LoadLiveryCreatorStep(editingEnabled: false), new LoadCarStep()),
            new LoadTrafficStep(TrafficSettings.GENERAL_TRAFFIC_CONFIGURATION_PATH),
            .. LastTouches(),
            new UIFadeStep(targetState: false, instantly: true),
            new HideLoadingScreenStep(),
            new LoadRewardedVideo(),
            new InitRadioStep(),
        ];

    /// <summary>
    /// The order matters around LoadMissionsStep: it clears the old spawn point and the new lesson
    /// sets its own, so the old car is unloaded before it and the car is loaded again after it. The
    /// HUD is hidden at once, before the car comes back.
    /// </summary>
    internal override ILoadSceneStep[] RestartSteps() =>
        [
            .. RestartBegins(),
            new ShowInterstitialStep(),
            new UnloadCarStep(),
            // The next lesson may have a time of day of its own.
            new LoadMissionsStep(),
            new LoadLightingStep(),
            new UpdateScenarioMaterialsProperties(),
            new UIFadeStep(targetState: false, instantly: true),
            new LoadCarStep(),
            .. RestartEnds(),
        ];
}
