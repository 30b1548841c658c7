using Movaria.Game.Driving;

namespace Movaria.Game.Rules.Junctions;

/// <summary>Wants a full stop before the car has passed the stop line, on which its object stands.</summary>
[ExclusiveRule]
public sealed class StopSignRule(IntersectionRule intersection) : TrafficRule
{
    /// <summary>Metres in one step.</summary>
    private const float STOP_DISTANCE = 0.001f;

    /// <summary>A cosine.</summary>
    private const float STOP_ANGLE = 0.8f;

    private static readonly Verdict stopSignReward = new(nameof(stopSignReward), "STOP_SIGN_REWARD");

    private bool _hasStopped;
    private Vector3 _lastPosition;

    public override void OnRuleActivate() => (_hasStopped, _lastPosition) = (false, Vector3.PositiveInfinity);

    public override void OnRuleRemove()
    {
        // Who backs away or turns round has run no sign.
        if (_hasStopped || !IsJudging || Transform.ToLocal(Car.Transform.Position).Z < 0)
            return;

        (intersection.EntryAllowed, intersection.MustYield) = (false, true);
        intersection.ResetCheckEntry();
    }

    public override void Process()
    {
        var position = Car.Transform.Position;
        if (!_hasStopped && Vector3.Distance(position, _lastPosition) <= STOP_DISTANCE)
        {
            Reward(stopSignReward);
            _hasStopped = intersection.EntryAllowed = true;
        }

        _lastPosition = position;
    }

    protected override bool Concerns(VehicleController car) => Facing(car) > STOP_ANGLE;
}
