using Movaria.Roads.Description;
using Movaria.Roads.Geometry;
using Movaria.Roads.Network;

namespace Movaria.City.Plan;

/// <summary>The short surface between the ends of motorway carriageways.</summary>
public sealed class ForkShape(Junction junction, Func<RoadSection, RoadShape> shapeOf)
{
    public Vector3 Centre => junction.Centre;
    public bool IsOpen => junction.Arms.TrueForAll(arm => arm.Road.Kind.IsOpen);
    public Paving Paving => junction.Arms[0].Road.Kind.Paving;
    public IReadOnlyList<TurnLane> Turns => junction.Turns;
    public Vector3 Heading { get; } = junction.Arms.First(arm => arm.Leaves).Outward;

    /// <summary>From the left barrier to the right one, where traffic comes in and where it goes on.</summary>
    public (Vector3 Left, Vector3 Right) In { get; } =
        Across(junction.Arms.Where(arm => !arm.Leaves).Select(arm => new Mouth(shapeOf(arm.Road), arm, junction.Centre)), -1);
    public (Vector3 Left, Vector3 Right) Out { get; } =
        Across(junction.Arms.Where(arm => arm.Leaves).Select(arm => new Mouth(shapeOf(arm.Road), arm, junction.Centre)), 1);

    /// <summary>The two roads that part here, and those that join, each pair from left to right as seen from the fork.</summary>
    public IEnumerable<(Mouth Left, Mouth Right)> Pairs =>
        from side in junction.Arms.GroupBy(arm => arm.Leaves, arm => new Mouth(shapeOf(arm.Road), arm, junction.Centre))
        where side.Count() == 2
        let pair = (First: side.First(), Second: side.Last())
        select Vector3.Dot(pair.Second.Place(20, 0) - pair.First.Place(20, 0), Ground.Right(pair.First.Arm.Outward)) > 0
            ? pair
            : (pair.Second, pair.First);

    /// <summary>The roads before and after the fork whose edges are the fork's own on this side: 1 is the right one.</summary>
    public (RoadShape Before, RoadShape After) RoadsAt(int side)
    {
        return (Outermost(leaves: false), Outermost(leaves: true));

        RoadShape Outermost(bool leaves) =>
            junction
                .Arms.Where(arm => arm.Leaves == leaves)
                .Select(arm => shapeOf(arm.Road))
                .MaxBy(road => Vector3.Dot(road.Place(leaves ? 0 : road.Length, road.Kerb(side)), Ground.Right(Heading)) * side)!;
    }

    /// <summary>The place above or below this one on the asphalt as it is drawn, in two flat triangles: other paint sinks in.</summary>
    public Vector3 OnAsphalt(Vector3 p)
    {
        var isLeft = Ground.Cross(Ground.Flat(Out.Right - In.Left), Ground.Flat(p - In.Left)) > 0;
        var plane = Plane.CreateFromVertices(In.Left, Out.Right, isLeft ? Out.Left : In.Right);
        return p - new Vector3(0, Plane.DotCoordinate(plane, p) / plane.Normal.Y, 0);
    }

    private static (Vector3, Vector3) Across(IEnumerable<Mouth> mouths, int way)
    {
        var all = mouths.ToList();
        var right = Ground.Right(all[0].Arm.Outward * way);
        var edges = all.SelectMany(mouth => new[] { mouth.Place(0, -mouth.Left), mouth.Place(0, mouth.Right) })
            .OrderBy(p => Vector3.Dot(p, right))
            .ToList();
        return (edges[0], edges[^1]);
    }
}
