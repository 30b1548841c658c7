namespace Movaria.Game.Lessons.Running;

/// <summary>
/// Succeeds when all its steps have, and fails with the first that fails. For a mission in which several things go on at the
/// same time; a lesson's route brings one after the other.
/// </summary>
public sealed class RunStepsInParallel(params MissionStep[] steps) : MissionStep
{
    private List<MissionStep> _currentSteps = [];

    public override bool StartStep(MissionDataPipeline missionData)
    {
        _currentSteps = [.. steps];
        if (steps.Length == 0)
            GameHost.Current.Log.Error("There were no steps to be runned!");
        return steps.Length > 0 && _currentSteps.TrueForAll(step => step.StartStep(missionData)) && base.StartStep(missionData);
    }

    public override StepStatus Update()
    {
        for (int i = 0; i < _currentSteps.Count; i++)
        {
            var status = _currentSteps[i].Update();
            if (status != StepStatus.Running)
                _currentSteps.RemoveAt(i--);
            if (status == StepStatus.Failure)
                return status;
        }

        return _currentSteps.Count == 0 ? StepStatus.Success : StepStatus.Running;
    }

    public override void OnEnd() => _currentSteps.ForEach(step => step.OnEnd());
}
