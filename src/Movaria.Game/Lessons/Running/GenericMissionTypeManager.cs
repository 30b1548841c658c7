using Movaria.Game.Core;
using Movaria.Game.States;
using static Movaria.Game.Lessons.Running.MissionPipelineConstants;

namespace Movaria.Game.Lessons.Running;

/// <summary>
/// Runs the missions of one type, a step at a time; a running step may add further ones through the pipeline. A class
/// that derives from it is found by being there.
/// </summary>
public abstract class GenericMissionTypeManager : Component
{
    private HashSet<string> _stepsToSkip = [];
    private Stack<MissionStep> _currentSteps = [];
    private Vector3? _lastCarPosition;

    /// <summary>True for a pass.</summary>
    public event Action<bool>? OnMissionEnd;

    public event Action? OnMissionCanceled;

    public abstract MissionType MissionType { get; }

    /// <summary>Whether the player may have the car put back on the road meanwhile.</summary>
    public virtual bool CanRespawnDuringMission => true;

    public MissionStep? CurrentStep { get; private set; }

    public MissionDataPipeline MissionData { get; private set; } = new();

    /// <summary>What every run begins with, in running order.</summary>
    protected Queue<MissionStep> MissionSteps { get; } = [];

    private MissionCompleteModel MissionCompleteModel => field ??= Repository.Instance.Get<MissionCompleteModel>();

    public virtual void Initialize() => MissionCompleteModel.Reset();

    public virtual void StartMission(MissionDataPipeline missionData, IEnumerable<string> stepsToSkip)
    {
        MissionCompleteModel.Reset();
        (MissionData, _stepsToSkip, _currentSteps, _lastCarPosition) = (missionData, [.. stepsToSkip], new(MissionSteps.Reverse()), null);
        PrepareMission();
        if (_currentSteps.Count > 0)
        {
            MoveToNextStep();
            return;
        }

        Log.Error("This mission has 0 steps!");
        EndMission(false);
    }

    public virtual void UpdateMission()
    {
        if (LevelManager.Instance.PlayerCar.Alive is not { } car)
            return;

        UpdateTraveledDistance(car.Transform.Position);
        var status = CurrentStep?.Update() ?? StepStatus.Running;
        if (status == StepStatus.Running)
            return;

        EndStep();
        if (status == StepStatus.Success)
            MoveToNextStep();
        else
            EndMission(false);
    }

    public virtual void CancelMission()
    {
        EndStep();
        CompleteMission();
        OnMissionCanceled?.Invoke();
    }

    /// <summary>Passes it from wherever the car is: for tests and plays of what comes after.</summary>
    public void SkipToEnd()
    {
        EndStep();
        EndMission(true);
    }

    // A step may be listening to topics, which outlive the level.
    protected override void OnDestroyed() => CurrentStep?.UnsubscribeAll();

    protected virtual void PrepareMission() { }

    /// <summary>However the mission ends.</summary>
    protected virtual void CompleteMission() { }

    protected virtual void MoveToNextStep()
    {
        AddStepsFromPipeline();
        while (_currentSteps.TryPeek(out var skipped) && _stepsToSkip.Contains(skipped.Id))
            _currentSteps.Pop().PrepareState();

        if (!_currentSteps.TryPop(out var step))
        {
            EndMission(true);
            return;
        }

        CurrentStep = step;
        if (step.StartStep(MissionData))
            return;

        Log.Error($"Failed to start step {step}");
        EndMission(false);
    }

    private void EndStep()
    {
        CurrentStep?.OnEnd();
        CurrentStep = null;
    }

    private void EndMission(bool missionCompleted)
    {
        MissionCompleteModel.CompletedMissionType.Set(MissionType);
        MissionCompleteModel.CompleteType.Set(missionCompleted ? MissionCompleteType.Success : MissionCompleteType.Failed);
        MissionCompleteModel.XPEarned.Set(MissionManager.InstanceOrNull?.MissionXP ?? 0);
        MissionCompleteModel.CreditsEarned.Set(MissionManager.InstanceOrNull?.MissionCredits ?? 0);
        CompleteMission();
        OnMissionEnd?.Invoke(missionCompleted);
    }

    private void UpdateTraveledDistance(Vector3 car)
    {
        var distance = MissionCompleteModel.TraveledDistance;
        distance.Set(distance.Value + Vector3.Distance(car, _lastCarPosition ?? car));
        _lastCarPosition = car;
    }

    private void AddStepsFromPipeline()
    {
        _stepsToSkip.UnionWith(MissionData.GetDataOrDefault<string[]>(STEPS_TO_SKIP, []));
        MissionData.RemoveData<string[]>(STEPS_TO_SKIP);
        if (!MissionData.GetData<Stack<MissionStep>>(STEPS_TO_ADD, out var added) || added.Count == 0)
            return;

        if (MissionData.GetDataOrDefault(CLEAR_CURRENT_STEPS, false))
            _currentSteps.Clear();
        // Turning the stack over lets them run in the order in which they were pushed.
        while (added.TryPop(out var step))
            _currentSteps.Push(step);
        MissionData.RemoveData<Stack<MissionStep>>(STEPS_TO_ADD);
    }
}
