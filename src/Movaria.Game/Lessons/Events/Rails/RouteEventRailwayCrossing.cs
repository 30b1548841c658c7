using Movaria.Game.City.Rails;
using Movaria.Game.Lessons.Running;
using Movaria.Game.Rules;

namespace Movaria.Game.Lessons.Events.Rails;

/// <summary>The barriers come down before the player, and a train passes. Who waits until they rise is rewarded.</summary>
public sealed class RouteEventRailwayCrossing : RouteEvent
{
    private const string railwayCrossingReason = "RAILWAY_CROSSING";

    private Train? _train;
    private bool _shouldReward = true;

    public required Railways Railways { get; init; }

    public required LevelCrossing Crossing { get; init; }

    public override bool HappensOnce => true;

    private static int railwayCrossingReward => RewardPenaltyManager.GetKey(nameof(railwayCrossingReward));

    public override void Initialize() => (_shouldReward, Crossing.BelongsToLesson) = (true, true);

    public override void StartEvent(MissionDataPipeline pipeline)
    {
        _train = Railways.Send(Crossing);
        base.StartEvent(pipeline);
    }

    public override bool ProcessEvent()
    {
        if (Crossing.IsOpen)
            OnPassed();
        return !Crossing.IsOpen;
    }

    public override EventState OnPassed()
    {
        if (_shouldReward)
            MissionManager.Instance.RewardPlayerCredits(railwayCrossingReward, railwayCrossingReason);
        return EventState.Done;
    }

    public override void OnEnterForbiddenArea(RouteEventForbiddenArea area)
    {
        // The barriers may still be rising when the car moves off.
        if (!Crossing.IsClosed)
            return;

        base.OnEnterForbiddenArea(area);
        _shouldReward = false;
    }

    public override void Cleanup()
    {
        _train.Alive?.Object.Destroy();
        Crossing.Alive?.BelongsToLesson = false;
    }
}
