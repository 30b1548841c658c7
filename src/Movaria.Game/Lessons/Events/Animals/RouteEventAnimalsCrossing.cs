using Movaria.Game.City.Herds;
using Movaria.Game.Driving;
using Movaria.Game.Lessons.Guidance;
using Movaria.Game.Lessons.Running;
using Movaria.Game.Rules;
using Movaria.Game.States;

namespace Movaria.Game.Lessons.Events.Animals;

/// <summary>A herd crosses before the player. Who keeps off the road while it does is rewarded.</summary>
public sealed class RouteEventAnimalsCrossing : RouteEvent
{
    /// <summary>They set off when the car is so far away: time to see them, and to stop gently from the limit.</summary>
    public const float WarningSeconds = 8;

    private const string avoidObjectReason = "AVOID_OBJECT";

    /// <summary>In m/s. For a car that is slower, or stands, they set off as if it came at this speed.</summary>
    private const float Cautious = 4;

    private static readonly Vector2 speedRange = new(2, 2.5f);

    private bool _shouldReward = true;
    private bool _hasSetOff,
        _hasCrossed;
    private VehicleController? _car;

    public required Herds.Herd Herd { get; init; }

    public override bool HappensOnce => _hasSetOff;

    public override Advice? Hint => Herd.Crossing.IsAnnounced ? Advice.Animals : null;

    private static int avoidAnimalsDanger => RewardPenaltyManager.GetKey(nameof(avoidAnimalsDanger));

    /// <summary>With a new herd, where it grazes at first.</summary>
    public override void Initialize()
    {
        Herd.Spawner.ClearAgents();
        Herd.Spawner.SpawnAgents();
    }

    public override void StartEvent(MissionDataPipeline pipeline)
    {
        base.StartEvent(pipeline);
        (_shouldReward, _hasSetOff, _hasCrossed, _car) = (true, false, false, LevelManager.Instance.PlayerCar);
        _car.Alive?.Collided += OnCollided;
    }

    public override void OnEnterForbiddenArea(RouteEventForbiddenArea area)
    {
        if (!_shouldReward)
            return;

        // Nobody is blamed for an empty road, but who rushes past before the herd steps on it hasn't waited either.
        bool isRoadFree = !Herd.Crossing.HasAnimalsOnRoad;
        if (!isRoadFree)
            base.OnEnterForbiddenArea(area);
        _shouldReward = isRoadFree && !Herd.Crossing.IsAnnounced && _hasCrossed;
    }

    public override bool ProcessEvent()
    {
        if (!_hasSetOff && IsTime())
        {
            _hasSetOff = true;
            Herd.Controller.MoveTowardsDestination(Herd.Destination, speedRange);
        }

        _hasCrossed |= Herd.Crossing.HasAnimalsOnRoad;
        return true;
    }

    public override EventState OnPassed()
    {
        if (_shouldReward)
            RewardAvoiding(avoidAnimalsDanger, avoidObjectReason);
        return EventState.Done;
    }

    public override void EndEvent()
    {
        base.EndEvent();
        _car.Alive?.Collided -= OnCollided;
    }

    public override void Cleanup() => Herd.Spawner.Alive?.ClearAgents();

    // However fast the car comes: if it keeps its speed, it meets them.
    private bool IsTime() =>
        _car.Alive is { } car && Vector3.Distance(car.Transform.Position, Herd.Pasture.Crossing) < WarningSeconds * MathF.Max(car.Speed, Cautious);

    private void OnCollided(VehicleCollision collision) => _shouldReward &= collision.Other?.Get<HerdAnimal>() is null;
}
