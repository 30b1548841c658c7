using Movaria.Roads.Geometry;
using Movaria.Roads.Network;

namespace Movaria.Game.Rules.Junctions;

/// <summary>Lays the zones of a junction where the network has its lines and signs.</summary>
public static class JunctionZones
{
    /// <summary>A junction begins so many metres behind its lines, past the crossing: up to there one may creep forward to see.</summary>
    public const float BehindLine = 4;

    /// <param name="kinds">One of each kind of sign.</param>
    public static void Furnish(SceneObject parent, Junction junction, IReadOnlyList<JunctionSign> kinds)
    {
        if (junction.Arms.Count < 3 || junction.Turns.Exists(turn => turn.IsOnMotorway))
            return;

        var signs = new List<JunctionSign>();
        foreach (var arm in junction.Arms.Where(arm => arm.Incoming.Count > 0))
        {
            foreach (var kind in kinds.Where(kind => kind.StandsAt(arm)))
            {
                var sign = (JunctionSign)Activator.CreateInstance(kind.GetType())!;
                (sign.Junction, sign.Arm) = (junction, arm);
                // The zone covers the whole width of the road, because the light also counts for a driver who passes the
                // queue on the wrong side.
                RuleZone.Add(parent, sign, LineOf(arm), -arm.Outward, [.. Across(arm, -sign.Approach), .. Across(arm, BehindLine + 1)]);
                signs.Add(sign);
            }
        }

        RuleZone.Add(parent, new IntersectionRule(junction, signs), junction.Centre, Vector3.UnitZ, junction.Arms.SelectMany(arm => Across(arm, 0)));
    }

    public static IEnumerable<Vector3> Outline(Junction junction) =>
        junction.Arms.SelectMany(arm => Across(arm, junction.Roundabout is null && !arm.Road.Kind.IsMotorway ? BehindLine : 0));

    /// <summary>The point of the road's axis at which its lanes end.</summary>
    public static Vector3 LineOf(Arm arm) => arm.Road.Axis.At(arm.Leaves ? 0 : arm.Road.Axis.Length);

    /// <summary>From the nearest place on the line, which runs from kerb to kerb.</summary>
    public static float DistanceToLine(Arm arm, Vector3 point)
    {
        Vector3[] line = Across(arm, 0);
        var (left, right) = (line[0], line[1]);
        float share = Vector3.Dot(point - left, right - left) / Vector3.DistanceSquared(left, right);
        return Vector3.Distance(point, Vector3.Lerp(left, right, Math.Clamp(share, 0, 1)));
    }

    private static Vector3[] Across(Arm arm, float behindLine)
    {
        var (middle, right) = (LineOf(arm) - arm.Outward * behindLine, Ground.Right(arm.Leaves ? arm.Outward : -arm.Outward));
        return [middle - right * arm.Road.KerbLeft, middle + right * arm.Road.KerbRight];
    }
}
