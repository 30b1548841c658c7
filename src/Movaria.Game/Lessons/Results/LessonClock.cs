namespace Movaria.Game.Lessons.Results;

/// <summary>How long the running lesson, or the last one, has taken.</summary>
public sealed class LessonClock : Component
{
    public double Seconds { get; private set; }

    protected override void OnCreated() => Listen(Topics.Mission.MISSION_STARTED, OnMissionStarted);

    protected override void OnFixedStep() => Seconds += MissionManager.InstanceOrNull is { InMission: true } ? Time.Delta : 0;

    private void OnMissionStarted(MissionType type) => Seconds = 0;
}
