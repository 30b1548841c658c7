using Movaria.Roads.Network;

namespace Movaria.Roads.Navigation;

/// <summary>A point on a lane, and the ways on from it. It never changes once its graph is built.</summary>
public sealed class WaypointNodePlay
{
    private const int LanesPerRoad = 8;

    public required int listIndex { get; init; }

    public required Vector3 worldPosition { get; init; }

    /// <summary>The road code, see <see cref="EncodeRoad"/>; -1 on the connection nodes inside a junction.</summary>
    public int laneID { get; init; } = -1;

    /// <summary>In km/h.</summary>
    public int MaxSpeed { get; init; }

    public List<int> neighbours { get; } = [];

    public List<int> prev { get; } = [];

    /// <summary>What the way to each neighbour costs, 100 a metre.</summary>
    public List<int> distance { get; } = [];

    /// <summary>What changing lanes or turning costs on top.</summary>
    public List<int> movementPenalty { get; } = [];

    /// <summary>The lane or turn that it lies on.</summary>
    public required Lane Lane { get; init; }

    /// <summary>Metres from the start of the lane.</summary>
    public float Along { get; init; }

    /// <summary>The way that the traffic goes here.</summary>
    public Vector3 Direction => Lane.Curve.DirectionAt(Along);

    public static int EncodeRoad(int roadID, int laneID) => roadID * LanesPerRoad + laneID;

    public static void DecodeRoad(int encodedRoad, out int roadID, out int laneID) =>
        (roadID, laneID) = encodedRoad < 0 ? (-1, -1) : Math.DivRem(encodedRoad, LanesPerRoad);

    /// <summary>The neighbour that lies most nearly in a direction of length 1, if its cosine is above 1 - limit.</summary>
    public WaypointNodePlay? BestNeighbourInDirection(IReadOnlyList<WaypointNodePlay> graph, Vector3 direction, float limit)
    {
        WaypointNodePlay? best = null;
        float bestCosine = MathF.Max(0, 1 - limit);
        foreach (int index in neighbours)
        {
            var way = graph[index].worldPosition - worldPosition;
            float cosine = way.Length() <= 1e-5f ? 0 : Vector3.Dot(Vector3.Normalize(way), direction);
            if (cosine > bestCosine)
                (best, bestCosine) = (graph[index], cosine);
        }

        return best;
    }
}
