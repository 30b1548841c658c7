using Movaria.Game.Core;
using Movaria.Game.Driving;

namespace Movaria.Game.Rules.Everywhere;

/// <summary>Hitting anything but ground and kerbs. Being hit is no mistake.</summary>
[ExclusiveRule]
public sealed class CollisionRule : TrafficRule, IGlobalRule
{
    /// <summary>In m/s.</summary>
    private const float LeastSpeed = 1,
        Standing = 0.3f;

    private static readonly Verdict envCollisionPenalty = new(nameof(envCollisionPenalty), "ENV_COLLISION_PENALTY"),
        trafficCollisionPenalty = new(nameof(trafficCollisionPenalty), "TRAFFIC_COLLISION_PENALTY");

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
        Listen(Topics.Mission.MISSION_STATE_EXIT, OnRuleRemove);
    }

    private void OnCarCollision(VehicleCollision collision)
    {
        var layer = collision.Other?.Layer;
        bool isExempt = layer is Layers.Roads or Layers.Vehicle || collision.Other is { Tag: Tag.IgnoreRules };
        if (!IsJudging || isExempt || collision.RelativeVelocity.Length() <= LeastSpeed)
            return;

        Console.WriteLine();
        bool isFromBehind = _speedBefore > 0 && Vector3.Dot(collision.Normal, Car.Transform.Forward) > 0.7f;
        if (MathF.Abs(_speedBefore) > Standing && !(isFromBehind && layer == Layers.TrafficVehicle))
            Penalize(layer == Layers.TrafficVehicle ? trafficCollisionPenalty : envCollisionPenalty);
    }
}
