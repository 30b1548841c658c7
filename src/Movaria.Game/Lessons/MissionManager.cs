using Movaria.Game.City.Respawn;
using Movaria.Game.Core;
using Movaria.Game.Hud;
using Movaria.Game.Lessons.Cutscenes;
using Movaria.Game.Lessons.Running;
using Movaria.Game.Lessons.Start;
using Movaria.Game.Loading;
using Movaria.Game.States;

namespace Movaria.Game.Lessons;

/// <summary>
/// Runs a lesson from its start area to its result; a restart in place keeps the manager. This part is the course of
/// a run, the others count rewards and mistakes, and pay.
/// </summary>
public sealed partial class MissionManager : Manager<MissionManager>, IRespawnLimit
{
    /// <summary>Whether the course of each lesson is written to the log.</summary>
    public static bool DEBUG_LOGS { get; set; }

    private readonly Dictionary<MissionType, GenericMissionTypeManager> _allMissions = [];
    private MissionsValidator _missionsValidator = new();
    private StartMissionArea? _startArea;
    private TriggerMission? _missionFromTrigger;
    private TriggerMission? _lastStarted;
    private GenericMissionTypeManager? _currentMissionManager;
    private Guid _missionInTriggerGUID;

    /// <summary>Once in each fixed step of a running lesson, before the lesson itself goes on.</summary>
    public event Action? OnMissionTick;

    public bool InMission => _currentMissionManager.IsAlive;

    public bool CanRespawn => _currentMissionManager.Alive?.CanRespawnDuringMission ?? true;

    /// <summary>False for a lesson that can't be broken off; the next start allows it again.</summary>
    public bool CanCancelMission { get; set; } = true;

    /// <summary>The start area that has asked for a lesson last.</summary>
    public Guid LastTriggerGUID { get; private set; }

    private static GameStateConfiguration Configuration => LevelManager.Instance.GameStateConfiguration;

    private Guid ActiveMissionGuid => _lastStarted?.Id ?? Guid.Empty;

    public static void DebugLog(string message)
    {
        if (DEBUG_LOGS)
            GameHost.Current.Log.Info(message);
    }

    /// <summary>Once the lesson's content lies below this object.</summary>
    /// <exception cref="LoadException">There is nothing to begin with.</exception>
    public MissionManager Initialize()
    {
        DebugLog("MISSIONS: Initializing MissionManager");
        if (LevelManager.InstanceOrNull is not { GameStateConfiguration.GameStateID: GameStateID.Missions })
            throw new LoadException("MISSIONS: LevelManager not found or not in Missions state!");

        DebugLog("MISSIONS: MissionManager preparing");
        (_missionFromTrigger, _missionInTriggerGUID) = (null, Guid.Empty);
        var area = Object.GetInChildren<StartMissionArea>() ?? throw new LoadException("MISSIONS: No StartMissionArea found in children!");
        _startArea = area;
        SpawningSystem.Instance.SetSpawnPoint(area.Transform);
        area.Activate();

        _missionsValidator = new();
        _missionsValidator.AddCondition<PlayerInCarCondition>();
        _missionsValidator.AddCondition<CarStoppedCondition>();
        foreach (var manager in _allMissions.Values)
            manager.Initialize();
        return this;
    }

    /// <summary>Ends the running lesson, if there is one, without a result.</summary>
    public void CancelCurrentMission()
    {
        if (CanCancelMission)
            _currentMissionManager.Alive?.CancelMission();
    }

    /// <summary>Begins the last lesson again from where the car stands.</summary>
    public void RestartMission()
    {
        _currentMissionManager.Alive?.CancelMission();
        if (_lastStarted is { } last)
            StartMission(_allMissions[last.Type], last);
    }

    protected override void OnCreated()
    {
        if (Instance != this)
        {
            Log.Warning("MISSIONS: A valid MissionManager already exists");
            Object.Destroy();
            return;
        }

        foreach (var manager in Feature.FindAll<GenericMissionTypeManager>(GetType().Assembly))
            Register(manager);
        Listen(Topics.Mission.MISSION_TRIGGER_ENTER, MissionTriggerEntered);
        Listen(Topics.Mission.MISSION_TRIGGER_EXIT, MissionTriggerExited);
        Listen(Topics.Respawn.RESPAWN_CAR, () => Note("PUT_BACK"));
    }

    protected override void OnFixedStep()
    {
        if (SceneLoaderManager.IsRunning || LoadingScreenController.IsShowing)
            return;

        if (!InMission)
        {
            StartIfRequested();
            return;
        }

        // Behind the fail panel nothing goes on: rolling into the finish must not pass the lesson.
        if (!HasFailed)
            OnMissionTick?.Invoke();
        if (!HasFailed)
            _currentMissionManager.Alive?.UpdateMission();
    }

    internal void Register(GenericMissionTypeManager manager)
    {
        if (manager.MissionType == MissionType.None)
            Log.Error($"Category can't be None! Mission of type {manager.GetType().Name} will be not added to the missions");
        else if (!_allMissions.TryAdd(manager.MissionType, manager))
        {
            var (type, name) = (manager.MissionType, manager.GetType().Name);
            Log.Error($"Duplicate mission category {type} on {name}! Each mission category should corespond to only one implementantion");
            Log.Error(
                $"Mission of type {name} will be skipped due to the fact that the category {type} is also used by {_allMissions[type].GetType().Name}"
            );
        }
        else
        {
            Object.Add(manager);
            manager.OnMissionEnd += OnMissionCompleted;
            manager.OnMissionCanceled += OnMissionCanceled;
        }
    }

    private void MissionTriggerEntered((Guid Id, MissionDataPipeline Data) area)
    {
        if (_missionInTriggerGUID == area.Id)
            return;

        _missionInTriggerGUID = area.Id;
        if (
            area.Data.GetData(MissionPipelineConstants.MODE, out MissionMode mode)
            && area.Data.GetData(MissionPipelineConstants.TYPE, out MissionType type)
        )
            (_missionFromTrigger, LastTriggerGUID) = (new(area.Id, area.Data, mode, type), area.Id);
        else
            Log.Error(
                $"MISSIONS: The mission start point with Id {area.Id} does not have the mode or type set! Make sure that those values are set in the pipeline from the trigger"
            );
    }

    private void MissionTriggerExited(Guid missionId)
    {
        if (_missionInTriggerGUID == missionId)
            _missionInTriggerGUID = Guid.Empty;
        if (_missionFromTrigger?.Id == missionId)
            _missionFromTrigger = null;
    }

    private void StartIfRequested()
    {
        if (_missionFromTrigger is not { } request)
            return;

        if (!_allMissions.TryGetValue(request.Type, out var manager))
            Log.Error($"There is no Mission for {request.Type}");
        else if (!_missionsValidator.CheckMission(request.Type, request.MissionData))
            return;

        (_missionFromTrigger, CanCancelMission) = (null, true);
        if (manager is not null)
            StartMission(manager, request);
    }

    private void StartMission(GenericMissionTypeManager manager, TriggerMission request)
    {
        _lastStarted = request;
        BeginScoring(request.MissionData);
        BeginResult();
        _currentMissionManager = manager;
        try
        {
            manager.StartMission(request.MissionData, []);
        }
        catch (Exception failure)
        {
            Log.Error(failure, $"MISSIONS: Failed to start mission {manager}!");
            OnMissionCompleted(false);
        }

        PlayCutscene();
        if (InMission)
            Publish(Topics.Mission.MISSION_STARTED, manager.MissionType);
    }

    private void PlayCutscene()
    {
        if (_startArea.Alive?.Object.GetInChildren<MissionCutscene>() is { } cutscene)
        {
            cutscene.Play();
            return;
        }

        Log.Error($"No cutscene found for mission {Configuration.MissionIndex}");
        // The load has hidden the HUD, and the rain waits for the end of the shot.
        GUIFader.FadeIn();
        Publish(Topics.Level.CINEMATIC_STOPPED);
    }

    private void OnMissionCompleted(bool result)
    {
        Log.Info($"MISSIONS: Mission completed with result {result}");
        if (!InMission)
        {
            Log.Error("MISSIONS: Curent mission manager was null but OnMissionEnd was triggered!");
            return;
        }

        _currentMissionManager = null;
        Publish(Topics.Mission.MISSION_COMPLETED, (ActiveMissionGuid, result));
        if (result)
            Pass();
        else
            Fail();
    }

    private void OnMissionCanceled()
    {
        if (!InMission)
            Log.Error("MISSIONS: Current mission manager was null but OnMissionCanceled was triggered!");
        _currentMissionManager = null;
        Repository.Instance.Get<MissionCompleteModel>().CompleteType.Set(MissionCompleteType.Canceled);
        Publish(Topics.Mission.MISSION_CANCELED, ActiveMissionGuid);
    }

    /// <summary>A start area's request to begin.</summary>
    private sealed record TriggerMission(Guid Id, MissionDataPipeline MissionData, MissionMode Mode, MissionType Type);
}
