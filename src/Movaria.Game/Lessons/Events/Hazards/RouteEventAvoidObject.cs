using Movaria.Game.Lessons.Events.People;
using Movaria.Game.Lessons.Guidance;
using Movaria.Game.Lessons.Running;
using Movaria.Game.Rules;
using Movaria.Game.States;

namespace Movaria.Game.Lessons.Events.Hazards;

/// <summary>An obstacle that does something when the car comes.</summary>
public interface IEventObstacle : IComponent
{
    void OnStartEvent();
}

/// <summary>Something is in the way. Who gets past it without touching a forbidden area is rewarded.</summary>
public sealed class RouteEventAvoidObject : RouteEvent
{
    private const string avoidObjectReason = "AVOID_OBJECT";

    private SceneObject? _target;
    private bool _shouldReward = true;

    public required SceneObject SpawnPosition { get; init; }

    /// <summary>One of them is drawn. Without any, the obstacle is what stands at <see cref="SpawnPosition"/>.</summary>
    public IReadOnlyList<Template> SpawnOptions { get; init; } = [];

    public required Advice Warning { get; init; }

    public override Advice? Hint => _target.Alive?.Get<Scenario_ChildWithBall>() is { IsOver: true } ? null : Warning;

    private static int avoidObjectReward => RewardPenaltyManager.GetKey(nameof(avoidObjectReward));

    public override void Initialize()
    {
        SpawnPosition.Active = true;
        _target =
            SpawnOptions.Count == 0
                ? SpawnPosition
                : SpawnPosition.AddChild("Obstacle", SpawnOptions[Chance.Of("obstacle").Next(SpawnOptions.Count)]);
    }

    public override void StartEvent(MissionDataPipeline pipeline)
    {
        base.StartEvent(pipeline);
        _target.Alive?.Broadcast<IEventObstacle>(obstacle => obstacle.OnStartEvent());
        _shouldReward = true;
    }

    public override void OnEnterForbiddenArea(RouteEventForbiddenArea area)
    {
        _shouldReward = false;
        // A child that runs into a standing car hasn't been hit.
        if (area.PenaltyReason != RouteEventPedestrianCrossing.PedestrianHit || LevelManager.Instance.PlayerCar.Alive is { SpeedKmh: > 2 })
            base.OnEnterForbiddenArea(area);
    }

    public override bool ProcessEvent()
    {
        if (!IsInsideActiveArea && _shouldReward)
            RewardAvoiding(avoidObjectReward, avoidObjectReason);
        return IsInsideActiveArea;
    }

    public override void Cleanup()
    {
        if (_target == SpawnPosition)
            _target.Alive?.Active = false;
        else
            _target.Alive?.Destroy();
    }
}
