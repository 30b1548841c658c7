using Movaria.Game.Driving;

namespace Movaria.Game.Rules.Junctions;

/// <summary>Tells a junction that the driver comes past a give-way sign.</summary>
[ExclusiveRule]
public sealed class YieldSignRule(IntersectionRule intersection) : TrafficRule
{
    public override void OnRuleActivate() => intersection.EntryAllowed = intersection.MustYield = true;

    protected override bool Concerns(VehicleController car) => Facing(car) > 0.5f;
}
