using Movaria.Game.City.Traffic;
using Movaria.Game.Driving;
using Movaria.Roads.Network;

namespace Movaria.Game.Rules.Motorway;

/// <summary>Joining a motorway: nobody on its lane may be beside the driver or close behind him.</summary>
public sealed class HighwayEnterRule(TurnLane merge) : TrafficRule
{
    /// <summary>Metres of the main lane before and after the point where the ramp ends in it.</summary>
    private const float Before = 22,
        After = 3;

    /// <summary>Narrower than the lane, so that cars on the lanes beside it stay out.</summary>
    private const float HalfWidth = 1;
    private const float Moving = 0.5f;

    private static readonly Verdict highwayMergeReward = new(nameof(highwayMergeReward), "HIGHWAY_MERGE_REWARD"),
        highwayMergePenalty = new(nameof(highwayMergePenalty), "HIGHWAY_MERGE_PENALTY");

    private readonly List<SceneObject> _otherCars = [];
    private bool _failedToYield;

    public static void LayOver(SceneObject parent, TurnLane merge)
    {
        var lane = merge.To.Curve;
        Vector3[] corners = [.. RuleZone.Across(lane, -Before, HalfWidth, HalfWidth), .. RuleZone.Across(lane, After, HalfWidth, HalfWidth)];
        RuleZone.Add(parent, new HighwayEnterRule(merge), lane.At(0), lane.DirectionAt(0), corners, noticesTraffic: true);
    }

    public override void OnRuleActivate() => _failedToYield = false;

    public override void OnRuleRemove()
    {
        if (IsJudging && !_failedToYield && Car.Speed > 0)
            Reward(highwayMergeReward);
    }

    public override void Process()
    {
        if (_failedToYield || Car.Speed < Moving)
            return;

        // Falling in behind a car takes nobody's way.
        foreach (var other in _otherCars)
            _failedToYield |= Car.Transform.ToLocal(other.Transform.Position).Z < Car.Design.Size.NoseZ;
        if (_failedToYield)
            Penalize(highwayMergePenalty);
    }

    protected override bool Concerns(VehicleController car) => Facing(car) > 0.5f;

    protected override void OnOtherCarEntered(TrafficBody car)
    {
        // Not those who follow the driver down the ramp.
        if (car.Vehicle.Lane != merge)
            _otherCars.Add(car.Object);
    }

    protected override void OnOtherCarExited(SceneObject car) => _otherCars.Remove(car);
}
