using Movaria.Roads.Navigation;
using Movaria.Roads.Network;

namespace Movaria.Game.Navigation;

/// <summary>The waypoints of the loaded map, and routes over them, searched one at a time on a background thread.</summary>
public sealed class PathFindingData : Manager<PathFindingData>
{
    public const string PathFindingHolderName = "PathFindingData";

    [Inject]
    private Dispatcher _dispatcher;
    private PathfindingDots? _pathFindingDots;

    public WaypointNodePlay[] allWaypointNodesPlay { get; init; } = [];

    /// <summary>Hand it in if it has been made on another thread.</summary>
    public WaypointsOctree WaypointsOctree
    {
        get => field ??= new WaypointsOctree(allWaypointNodesPlay);
        init;
    }

    /// <summary>From a request until its answer. Meanwhile others are refused.</summary>
    public bool Busy { get; private set; }

    public WaypointNodePlay? GetWaypointNode(int index) => (uint)index < allWaypointNodesPlay.Length ? allWaypointNodesPlay[index] : null;

    public WaypointNodePlay[]? GetNeighbors(int nodeIndex) =>
        GetWaypointNode(nodeIndex)?.neighbours.Select(index => allWaypointNodesPlay[index]).ToArray();

    /// <summary>
    /// Starts a search. The answer comes in a later frame: the places from start to end, none if there is no way.
    /// Without a start or an end it is null, at once. While <see cref="Busy"/> there is none.
    /// </summary>
    public bool GetPath(WaypointNodePlay? start, WaypointNodePlay? end, Action<List<Vector3>?> onPathComplete) =>
        GetPath(start, end is null ? [] : [end], onPathComplete);

    /// <summary>The same to the end that is reached soonest.</summary>
    public bool GetPath(WaypointNodePlay? start, IReadOnlyList<WaypointNodePlay> ends, Action<List<Vector3>?> onPathComplete)
    {
        if (start is null || ends.Count == 0)
        {
            Log.Error("Pathfinding failed, start, end or parent is null");
            onPathComplete(null);
            return false;
        }

        if (Busy)
        {
            Log.Warning("Pathfinding busy");
            return false;
        }

        Search(start, ends, onPathComplete).Forget();
        return true;
    }

    public bool GetPath(int startIndex, int endIndex, Action<List<Vector3>?> onPathComplete) =>
        GetPath(GetWaypointNode(startIndex), GetWaypointNode(endIndex), onPathComplete);

    protected override void OnCreated()
    {
        if (Instance == this)
        {
            Log.Info("Initializing WaypointsOctree from Json...");
            Log.Info("Waypoint Octree initialized successfully.");
            return;
        }

        Log.Error("Multiple PathFindingData components exists in scene. Just one is required, delete extra components before continuing.");
        Object.Destroy();
    }

    private async Task Search(WaypointNodePlay start, IReadOnlyList<WaypointNodePlay> ends, Action<List<Vector3>?> onPathComplete)
    {
        var search = _pathFindingDots ??= new PathfindingDots(allWaypointNodesPlay);
        List<Vector3> path = [];
        Busy = true;
        try
        {
            var finding = _dispatcher.InBackground(() => search.Find(start, ends).ConvertAll(node => node.worldPosition));
            await Wait.NextFrame();
            path = await finding;
        }
        finally
        {
            // Even a search that breaks is answered, or whoever asked would wait for ever.
            Busy = false;
            if (!IsDestroyed)
                onPathComplete(path);
        }
    }
}
