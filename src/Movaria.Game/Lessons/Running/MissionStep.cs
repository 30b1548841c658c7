namespace Movaria.Game.Lessons.Running;

public enum StepStatus
{
    Running = 0,
    Success = 1,
    Failure = 2,
}

/// <summary>One stretch of a mission: started, updated in each fixed step until it is over, ended.</summary>
public abstract class MissionStep() : MessagingBase(GameHost.Current.Get<Messenger>())
{
    public virtual string Id { get; set; } = MissionPipelineConstants.DEFAULT_STEP_ID;

    protected MissionDataPipeline MissionData { get; private set; } = new();

    /// <summary>False fails the mission.</summary>
    public virtual bool StartStep(MissionDataPipeline missionData)
    {
        MissionData = missionData;
        return true;
    }

    public virtual StepStatus Update() => StepStatus.Success;

    /// <summary>In place of everything else, for a step that is skipped.</summary>
    public virtual void PrepareState() { }

    public virtual void OnEnd() { }
}
