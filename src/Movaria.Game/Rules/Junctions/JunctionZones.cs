using Movaria.Game.City;
using Movaria.Roads.Geometry;
using Movaria.Roads.Network;

namespace Movaria.Game.Rules.Junctions;

/// <summary>Lays the zones of a junction where the network has its lines and signs.</summary>
public static class JunctionZones
{
    /// <summary>A junction begins so many metres behind its lines, past the crossing: up to there one may creep forward to see.</summary>
    public const float BehindLine = 4;

    /// <summary>From so many metres before a line its sign or light counts.</summary>
    private const float Approach = 10;

    /// <summary>The same for a stop: from farther back a driver sees nothing of the crossing road.</summary>
    private const float StopApproach = 5;

    public static void Furnish(SceneObject parent, Junction junction)
    {
        if (junction.Arms.Count < 3 || junction.Turns.Exists(turn => turn.IsOnMotorway))
            return;

        var rule = new IntersectionRule { Junction = junction };
        RuleZone.Add(parent, rule, junction.Centre, Vector3.UnitZ, Outline(junction), noticesTraffic: true);
        foreach (var arm in junction.Arms.Where(arm => arm.Incoming.Count > 0))
        {
            if (arm.Regulation == Regulation.Lights && CityMap.Instance.Traffic.SignalsAt(junction) is { } signals)
                Add(parent, new TrafficLightRule(rule, arm, signals), arm, upTo: BehindLine + 1);
            else if (arm.Regulation == Regulation.Stop)
                Add(parent, new StopSignRule(rule), arm, upTo: 1, StopApproach);
            else if (arm.Regulation == Regulation.Yield)
                Add(parent, new YieldSignRule(rule), arm, upTo: 1);
        }
    }

    public static IEnumerable<Vector3> Outline(Junction junction) =>
        junction.Arms.SelectMany(arm => Across(arm, junction.Roundabout is null && !arm.Road.Kind.IsMotorway ? BehindLine : 0));

    /// <summary>The point of the road's axis at which its lanes end.</summary>
    public static Vector3 LineOf(Arm arm) => arm.Road.Axis.At(arm.Leaves ? 0 : arm.Road.Axis.Length);

    /// <summary>Over the whole road: who passes a queue on the wrong side has the same light.</summary>
    private static void Add(SceneObject parent, TrafficRule rule, Arm arm, float upTo, float from = Approach) =>
        RuleZone.Add(parent, rule, LineOf(arm), -arm.Outward, [.. Across(arm, -from), .. Across(arm, upTo)]);

    private static Vector3[] Across(Arm arm, float behindLine)
    {
        var (middle, right) = (LineOf(arm) - arm.Outward * behindLine, Ground.Right(arm.Leaves ? arm.Outward : -arm.Outward));
        return [middle - right * arm.Road.KerbLeft, middle + right * arm.Road.KerbRight];
    }
}
