namespace Movaria.Game.Lessons.Start;

/// <summary>
/// A region that a mission is meant to stay in; it announces the player's coming and going, by car or on foot. Lessons have a
/// route instead.
/// </summary>
public sealed class MissionArea : DestinationPoint
{
    public enum MissionAreaType
    {
        WARNING = 0,
        ABORT = 1,
    }

    public MissionAreaType AreaType { get; init; }

    protected override void TriggerEnterCar() => Publish(Topics.Mission.MISSION_AREA_ENTER);

    protected override void TriggerExitCar() =>
        Publish(AreaType == MissionAreaType.WARNING ? Topics.Mission.MISSION_AREA_WARNING : Topics.Mission.MISSION_AREA_ABORT);

    protected override void TriggerEnterPlayer() => TriggerEnterCar();

    protected override void TriggerExitPlayer() => TriggerExitCar();
}
