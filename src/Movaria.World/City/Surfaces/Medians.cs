using Movaria.City.Plan;
using Movaria.Roads.Geometry;

namespace Movaria.City.Surfaces;

/// <summary>Finds the motorway road that runs beside another one on the ground.</summary>
internal sealed class Medians
{
    /// <summary>Farther apart each road has a verge of its own, with land between the two.</summary>
    private const float Widest = 14;

    /// <summary>Rise a metre. Where one road has climbed high above the other there is a bank.</summary>
    private const float Steepest = .4f;

    /// <summary>How far a neighbour is looked for.</summary>
    private const float Reach = 20;

    private const float Cell = 32;

    private readonly ILookup<(int X, int Z), (Vector3 From, Vector3 To)> _edges;

    public Medians(CityPlan plan) =>
        _edges = plan
            .Roads.Where(road => road.IsMotorway && road.Kind.IsOpen)
            .SelectMany(road => EdgesOf(plan, road))
            .Concat(
                plan.Forks.Where(fork => fork.IsOpen).SelectMany(fork => new[] { (fork.In.Left, fork.Out.Left), (fork.In.Right, fork.Out.Right) })
            )
            .ToLookup(edge => CellOf((edge.Item1 + edge.Item2) / 2));

    /// <summary>The surface that leads across to the neighbour; none where there is land between the two.</summary>
    public Median? Between(Vector3 edge, Vector3 outwards) =>
        Beside(edge, outwards) is { Width: < Widest } median && MathF.Abs(median.Rise) < Steepest * median.Width ? median : null;

    /// <param name="edge">A place on a road's edge.</param>
    /// <param name="outwards">Away from the road, on the ground.</param>
    public Median? Beside(Vector3 edge, Vector3 outwards)
    {
        Median? nearest = null;
        var (start, way, (x, z)) = (Ground.Flat(edge), Ground.Flat(outwards), CellOf(edge));
        for (var i = x - 1; i <= x + 1; i++)
        for (var k = z - 1; k <= z + 1; k++)
            foreach (var (from, to) in _edges[(i, k)])
            {
                Vector2 before = Ground.Flat(from) - start,
                    along = Ground.Flat(to - from);
                var across = Ground.Cross(way, along);
                if (MathF.Abs(across) < 1e-3f)
                    continue;
                float width = Ground.Cross(before, along) / across,
                    share = Ground.Cross(before, way) / across;
                if (share is >= 0 and <= 1 && width > .5f && width < (nearest?.Width ?? Reach))
                    nearest = new Median(width, float.Lerp(from.Y, to.Y, share) - edge.Y);
            }
        return nearest;
    }

    private static IEnumerable<(Vector3 From, Vector3 To)> EdgesOf(CityPlan plan, RoadShape road) =>
        from i in Enumerable.Range(0, road.Stations.Length - 1)
        let middle = (road.Stations[i] + road.Stations[i + 1]) / 2
        where !road.IsInTunnel(middle) && !plan.IsRaised(road, middle)
        from side in new[] { -1, 1 }
        select (road.Place(road.Stations[i], road.Kerb(side)), road.Place(road.Stations[i + 1], road.Kerb(side)));

    private static (int X, int Z) CellOf(Vector3 p) => ((int)MathF.Floor(p.X / Cell), (int)MathF.Floor(p.Z / Cell));
}
