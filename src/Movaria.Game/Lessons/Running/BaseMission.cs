/*
 * Hands out a mission's steps in queue order; StartMission only stores the data and the ids to
 * skip, so no step runs until MoveToNextStep is called.
 */
namespace Movaria.Game.Lessons.Running;

/// <summary>Takes steps off a queue, one at each call: for whoever runs them by hand.</summary>
public class BaseMission
{
    private MissionDataPipeline _missionData = new();
    private HashSet<string> _stepsToSkip = [];

    public Queue<MissionStep> MissionSteps { get; init; } = [];

    public MissionStep? CurrentStep { get; private set; }

    public void StartMission(MissionDataPipeline missionData, IEnumerable<string> stepsToSkip)
    {
        (_missionData, _stepsToSkip) = (missionData, [.. stepsToSkip]);
        if (MissionSteps.Count == 0)
            GameHost.Current.Log.Error("This mission has 0 steps!");
    }

    public virtual void MoveToNextStep()
    {
        // Skipped steps become current in turn but only prepare their state; if they empty the
        // queue, the last of them stays CurrentStep without having been started.
        while (MissionSteps.TryPeek(out var skipped) && _stepsToSkip.Contains(skipped.Id))
        {
            CurrentStep = MissionSteps.Dequeue();
            CurrentStep.PrepareState();
        }

        if (MissionSteps.TryDequeue(out var step))
            (CurrentStep = step).StartStep(_missionData);
    }
}
