namespace Movaria.Roads.Navigation;

/// <summary>Finds the waypoints near a place without garbage. For one thread; each query reuses the last one's list.</summary>
public sealed class WaypointsOctree(WaypointNodePlay[] allWaypoints)
{
    private readonly List<int> _nearByIDs = new(32);
    private readonly List<WaypointNodePlay> _nearByNodes = new(32);

    private PointOctree Points
    {
        get => field ??= new([.. allWaypoints.Select(node => (node.listIndex, node.worldPosition))]);
        init;
    }

    /// <summary>The same waypoints with lists of its own, for another thread or game; it costs next to nothing.</summary>
    public WaypointsOctree Share() => new(allWaypoints) { Points = Points };

    public WaypointNodePlay? GetNearest(Vector3 position, float maxDistance, Predicate<WaypointNodePlay>? validate = null)
    {
        Query(position, maxDistance);
        return GetClosestFromList(position, validate);
    }

    /// <summary>Of the nodes beside a ray, the one nearest to its origin.</summary>
    /// <param name="direction">Of length 1.</param>
    public WaypointNodePlay? GetNearest(Vector3 origin, Vector3 direction, float maxDistance)
    {
        _nearByIDs.Clear();
        Points.CollectAlong(origin, direction, maxDistance, _nearByIDs);
        return GetClosestFromList(origin, validate: null);
    }

    public List<WaypointNodePlay> GetAllNearest(Vector3 position, float maxDistance)
    {
        Query(position, maxDistance);
        _nearByNodes.Clear();
        foreach (int id in _nearByIDs)
            _nearByNodes.Add(allWaypoints[id]);
        return _nearByNodes;
    }

    /// <summary>
    /// For following a car: the preferred node stays while it is within <paramref name="biasDistance"/>, and until
    /// another is nearer than <paramref name="biasPercentage"/> of its distance.
    /// </summary>
    public WaypointNodePlay? GetNearestBiased(
        Vector3 position,
        WaypointNodePlay? preference,
        float maxDistance,
        float biasPercentage,
        float biasDistance,
        Predicate<WaypointNodePlay>? validate = null
    )
    {
        var closest = GetNearest(position, maxDistance, validate);
        if (closest is null || preference is null)
            return closest;

        float toPreference = Vector3.Distance(position, preference.worldPosition);
        return toPreference <= biasDistance || Vector3.Distance(position, closest.worldPosition) >= biasPercentage * toPreference
            ? preference
            : closest;
    }

    /// <summary>The nearest of the nodes that the last query has found.</summary>
    public WaypointNodePlay? GetClosestFromList(Vector3 position, Predicate<WaypointNodePlay>? validate)
    {
        WaypointNodePlay? closest = null;
        float least = float.MaxValue;
        foreach (int id in _nearByIDs)
        {
            float squared = Vector3.DistanceSquared(position, allWaypoints[id].worldPosition);
            if (squared < least && validate?.Invoke(allWaypoints[id]) != false)
                (closest, least) = (allWaypoints[id], squared);
        }

        return closest;
    }

    private void Query(Vector3 position, float maxDistance)
    {
        _nearByIDs.Clear();
        Points.Collect(position, maxDistance, _nearByIDs);
    }
}
