using Movaria.Game.Lessons.Career;
using Movaria.Game.Lessons.Running;
using Movaria.Game.States;
using static Movaria.Game.Lessons.Running.MissionPipelineConstants;

namespace Movaria.Game.Lessons.Start;

/// <summary>Where the car is put for a mission. It asks for the start when the car is there, and says what the mission is.</summary>
public abstract class StartMissionArea : DestinationPoint
{
    private const int MissionXP = 0,
        MissionMaxXP = 100,
        MostUpdatesOfAWarmup = 1000;

    private bool _warmedUp;

    public Guid MissionAreaGUID { get; } = Guid.NewGuid();

    public MissionMode Mode { get; init; }

    public string MissionTitle { get; init; } = "";

    public string MissionText { get; init; } = "";

    public abstract MissionType Type { get; }

    public MissionDataPipeline MissionData => field ??= GetMissionData();

    /// <summary>What must be done before the car may start; all of it within the call that activates the area.</summary>
    protected Queue<MissionStep> WarmupSteps { get; } = [];

    public void Activate()
    {
        MissionManager.DebugLog($"MISSIONS: Activating mission area {MissionAreaGUID}");
        Object.Active = Zone.Enabled = true;
        Warmup();
    }

    public void Deactivate()
    {
        Object.Active = Zone.Enabled = false;
        // The mission that was asked for here last may still run on what has been prepared.
        _warmedUp &= MissionManager.InstanceOrNull is not { } missions || missions.LastTriggerGUID == MissionAreaGUID;
    }

    /// <returns>False if a step has failed or found no end; it is tried again at the next activation.</returns>
    public bool Warmup()
    {
        _warmedUp = _warmedUp || WarmupSteps.All(Run);
        return _warmedUp;
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        MissionManager.DebugLog($"MISSIONS: Initializing mission area {Object.Parent?.Name} with GUID {MissionAreaGUID}");
        Zone.Enabled = false;
        Listen(Topics.Mission.MISSION_COMPLETED, OnMissionCompleted);
        Listen(Topics.Mission.MISSION_CANCELED, mission => _warmedUp &= mission != MissionAreaGUID);
    }

    protected override void TriggerEnterCar()
    {
        MissionManager.DebugLog("MISSIONS: PlayerCar entered mission start area");
        Publish(Topics.Mission.MISSION_TRIGGER_ENTER, (MissionAreaGUID, MissionData));
    }

    protected override void TriggerExitCar()
    {
        MissionManager.DebugLog("MISSIONS: PlayerCar exited mission start area");
        Publish(Topics.Mission.MISSION_TRIGGER_EXIT, MissionAreaGUID);
    }

    protected virtual MissionDataPipeline GetMissionData()
    {
        var level = LevelManager.Instance.GameStateConfiguration;
        var economy = MissionsEconomyManager.Instance.GetMissionEconomyData(level.MapName, level.VehicleType, level.MissionIndex);
        var data = new MissionDataPipeline();
        data.SetData(MODE, Mode);
        data.SetData(TYPE, Type);
        data.SetData(START_AREA_POSITION, Transform.Position);
        data.SetData(PLAYER_CAR, LevelManager.Instance.PlayerCar);
        data.SetData(MISSION_CREDITS, economy.Credits);
        data.SetData(MISSION_MAX_CREDITS, economy.MaxCredits);
        data.SetData(MISSION_XP, MissionXP);
        data.SetData(MISSION_MAX_XP, MissionMaxXP);
        data.SetData(DESCRIPTION, MissionText);
        if (MissionTitle != "")
            data.SetData(TITLE, MissionTitle);
        return data;
    }

    private bool Run(MissionStep step)
    {
        if (!step.StartStep(MissionData))
            return false;
        var status = StepStatus.Running;
        for (int i = 0; i < MostUpdatesOfAWarmup && status == StepStatus.Running; i++)
            status = step.Update();
        return status == StepStatus.Success;
    }

    private void OnMissionCompleted((Guid MissionId, bool Success) mission)
    {
        if (mission.MissionId != MissionAreaGUID)
            return;

        _warmedUp = false;
        Deactivate();
        LevelManager.Instance.VehicleControllerManager.MuteSounds();
    }
}
