using Movaria.Game.Core;

namespace Movaria.Game.Lessons.Results;

/// <summary>How long and how far the running lesson, or the last one, has been driven.</summary>
public sealed class TripMeter : Component
{
    public double Seconds { get; private set; }

    public float Metres { get; private set; }

    private static bool IsRunning => MissionManager.InstanceOrNull is { InMission: true };

    protected override void OnCreated()
    {
        Listen(Topics.Mission.MISSION_STARTED, OnMissionStarted);
        Listen(Topics.Car.DISTANCE_DRIVEN_CHANGED, OnDriven);
    }

    protected override void OnFixedStep() => Seconds += IsRunning ? Time.Delta : 0;

    private void OnMissionStarted(MissionType type) => (Seconds, Metres) = (0, 0);

    private void OnDriven(float metres) => Metres += IsRunning ? metres : 0;
}
