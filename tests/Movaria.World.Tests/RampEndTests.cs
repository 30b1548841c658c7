using Movaria.Physics.Filters;
using Movaria.Physics.Queries;
using Movaria.Roads.Geometry;

namespace Movaria.World.Tests;

public class RampEndTests
{
    /// <summary>Its last metres have no barriers, and the ramp still lies higher than the meadow beside it.</summary>
    [Fact]
    public void WheelsRollFromTheEndOfARampOntoTheMeadowAndThePavementWithoutAStep()
    {
        const float kerb = .2f,
            stride = .25f;
        var (plan, solid, faults, ways) = (Maps.Of("WashingtonDC").City.Plan, Maps.Of("WashingtonDC").Solid.Queries, new List<string>(), 0);
        var everything = new CastFilter(new LayerMask(uint.MaxValue));
        foreach (var junction in plan.Network.Junctions.Where(junction => junction.Arms.Exists(arm => !arm.Road.Kind.IsMotorway)))
        foreach (var arm in junction.Arms.Where(arm => arm.Road.Kind.IsMotorway))
        foreach (var side in new[] { -1, 1 })
            for (var back = 4; back <= 8; back += 2)
            {
                var ramp = plan.Roads.First(road => road.Section == arm.Road);
                var along = arm.Leaves ? back : ramp.Length - back;
                var from = ramp.Place(along, ramp.Kerb(side));
                var way = Vector3.Normalize(ramp.Outwards(along, side) - Ground.Up(ramp.Direction(along)) * (arm.Leaves ? 2 : -2));
                var height = from.Y;
                ways++;
                for (var m = 0f; m < 14; m += stride)
                {
                    var above = (from + way * m) with { Y = height + 1 };
                    var now = solid.RayCast(above, -Vector3.UnitY, 5, everything, out var hit) ? above.Y - hit.Distance : -99;
                    if (MathF.Abs(now - height) > kerb)
                        faults.Add($"{ramp.Road.Id}, {back} m from its end, side {side}: {now - height:0.00} m at {above:0.0}");
                    height = now;
                }
            }
        Assert.True(ways > 0);
        Assert.True(faults.Count == 0, string.Join("\n", faults));
    }
}
