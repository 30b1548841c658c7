using Movaria.Game.Lessons.Guidance;
using Movaria.Game.Lessons.Running;
using Movaria.Game.Rules;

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
    private Scenario_ChildWithBall? _child;
    private bool _shouldReward = true;

    public required SceneObject SpawnPosition { get; init; }

    /// <summary>One of them is drawn. Without any, the obstacle is what stands at <see cref="SpawnPosition"/>.</summary>
    public IReadOnlyList<Template> SpawnOptions { get; init; } = [];

    public required Advice Warning { get; init; }

    public override Advice? Hint => _child.Alive is null or { HasKicked: true, IsOver: false } ? Warning : null;

    public override bool HappensOnce => _child.Alive is { HasKicked: true };

    private static int avoidObjectReward => RewardPenaltyManager.GetKey(nameof(avoidObjectReward));

    public override void Initialize()
    {
        SpawnPosition.Active = true;
        _target =
            SpawnOptions.Count == 0
                ? SpawnPosition
                : SpawnPosition.AddChild("Obstacle", SpawnOptions[Chance.Of("obstacle").Next(SpawnOptions.Count)]);
        (_child, _shouldReward) = (_target.Get<Scenario_ChildWithBall>(), true);
    }

    public override void StartEvent(MissionDataPipeline pipeline)
    {
        base.StartEvent(pipeline);
        _target.Alive?.Broadcast<IEventObstacle>(obstacle => obstacle.OnStartEvent());
    }

    public override void OnEnterForbiddenArea(RouteEventForbiddenArea area)
    {
        base.OnEnterForbiddenArea(area);
        _shouldReward = false;
    }

    public override bool ProcessEvent() => true;

    public override EventState OnPassed()
    {
        if (_shouldReward && _child.Alive is null or { WasLetOver: true })
            RewardAvoiding(avoidObjectReward, avoidObjectReason);
        return EventState.Done;
    }

    public override void EndEvent()
    {
        base.EndEvent();
        _child.Alive?.StopWaiting();
    }

    public override void Cleanup()
    {
        if (_target == SpawnPosition)
            _target.Alive?.Active = false;
        else
            _target.Alive?.Destroy();
    }
}
