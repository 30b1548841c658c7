using Movaria.Game.City.Traffic;
using Movaria.Game.Driving;
using Movaria.Roads.Network;

namespace Movaria.Game.Rules.Everywhere;

/// <summary>Hitting anything but ground and kerbs. Being hit is no mistake.</summary>
[ExclusiveRule]
public sealed class CollisionRule : TrafficRule, IGlobalRule
{
    /// <summary>The driver has hit something, and it was his fault.</summary>
    public static readonly Topic OnDriverCollided = new("driver collided");

    /// <summary>In m/s.</summary>
    private const float LeastSpeed = 1,
        Standing = 0.3f;

    /// <summary>Metres from the line of a turn within which a car takes that turn.</summary>
    private const float OnTheWay = 2.5f;

    private static readonly Verdict envCollisionPenalty = new(nameof(envCollisionPenalty), "ENV_COLLISION_PENALTY"),
        trafficCollisionPenalty = new(nameof(trafficCollisionPenalty), "TRAFFIC_COLLISION_PENALTY");

    /// <summary>Metres above the road: higher than any kerb, lower than any parapet.</summary>
    private const float KneeHeight = 0.45f;

    [Inject]
    private PhysicsModule _physics;
    private VehicleController? _car;
    private float _speedBefore;

    public override void OnRuleActivate()
    {
        _car = Car;
        _car.Collided += OnCarCollision;
    }

    public override void OnRuleRemove() => _car.Alive?.Collided -= OnCarCollision;

    public override void Process() => _speedBefore = Car.Speed;

    protected override void OnCreated()
    {
        base.OnCreated();
        Listen(Topics.Level.MISSION_STATE_EXIT, OnRuleRemove);
    }

    private void OnCarCollision(VehicleCollision collision)
    {
        var layer = collision.Other?.Layer;
        bool isExempt = (layer is Layers.Roads && !IsWall(collision)) || layer is Layers.Vehicle || collision.Other is { Tag: Tag.IgnoreRules };
        if (!IsJudging || isExempt || collision.RelativeVelocity.Length() <= LeastSpeed)
            return;

        if (MathF.Abs(_speedBefore) <= Standing || IsFaultOf(collision.Other?.Get<IStreetBody>(), collision.Normal))
            return;

        Penalize(layer == Layers.TrafficVehicle ? trafficCollisionPenalty : envCollisionPenalty);
        Publish(OnDriverCollided);
    }

    /// <summary>The ground has walls, too: along quays and bridges.</summary>
    private bool IsWall(VehicleCollision collision)
    {
        var before = collision.Point with { Y = Car.Transform.Position.Y + KneeHeight } + collision.Normal * 0.3f;
        return MathF.Abs(collision.Normal.Y) < 0.5f && _physics.RayCast(before, -collision.Normal, 0.8f, Layers.Roads, out _);
    }

    /// <summary>It has run into the back of the car, or into its side while it had to give way or was changing lanes.</summary>
    private bool IsFaultOf(IStreetBody? other, Vector3 push)
    {
        if (other.Alive is not { IsWreck: false, Vehicle: { Velocity: > Standing or < -Standing } vehicle } || _speedBefore < 0)
            return false;

        bool hadToWait = vehicle.IsReversing || !vehicle.IsInLane || vehicle.Lane is TurnLane turn && turn.Conflicts.Exists(HasRightOfWay);
        return Vector3.Dot(push, Car.Transform.Forward) > (hadToWait ? -0.7f : 0.7f);
    }

    /// <summary>The driver is on a way through the junction that the other had to wait for.</summary>
    private static bool HasRightOfWay(Conflict conflict)
    {
        var (along, offset) = conflict.Other.Curve.Project(Car.Transform.Position);
        return conflict.MustYield && offset < OnTheWay && LaneFacts.Agreement(Car.Transform, new(conflict.Other, along, offset)) > 0.8f;
    }
}
