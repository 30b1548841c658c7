using Movaria.Roads.Network;
using Movaria.Traffic.Junctions;
using Movaria.Traffic.Pedestrians;

namespace Movaria.Traffic;

/// <summary>What is where, shared by all parts of the simulation.</summary>
internal sealed class TrafficState
{
    private readonly LaneTraffic[] _lanes;
    private readonly CrossingTraffic[] _crossings;
    private readonly JunctionTraffic[] _junctions;
    private readonly Lane[][] _rings;
    private readonly float[] _ringLoads;
    private bool[] _pleas,
        _newPleas;

    public RoadNetwork Network { get; }
    public IReadOnlyList<JunctionTraffic> Junctions => _junctions;
    public ReadOnlySpan<CrossingTraffic> Crossings => _crossings;

    public TrafficState(RoadNetwork network, SignalTimes times)
    {
        (Network, HasRailways) = (network, network.Railways.Count > 0);
        _lanes = [.. network.Lanes.Select(lane => new LaneTraffic(lane))];
        // Afterwards, so that the lanes stay side by side in memory: each step runs through all of them.
        Array.ForEach(_lanes, lane => lane.MakeRoom());
        _crossings = [.. network.Crossings.Select(crossing => new CrossingTraffic(crossing))];
        _junctions = [.. network.Junctions.Select(junction => new JunctionTraffic(junction, this, times))];
        _rings =
        [
            .. network
                .Junctions.Where(junction => junction.Roundabout is not null)
                .GroupBy(junction => junction.Roundabout!.Value)
                .OrderBy(ring => ring.Key)
                .Select(ring =>
                    ring.SelectMany(junction => junction.Turns)
                        .Where(turn => turn.From.Ring is not null && turn.To.Ring is not null)
                        .SelectMany(turn => new[] { turn, turn.To })
                        .ToArray()
                ),
        ];
        _ringLoads = new float[_rings.Length];
        (_pleas, _newPleas) = (new bool[_rings.Length], new bool[_rings.Length]);
    }

    public bool HasRailways { get; }

    public LaneTraffic On(Lane lane) => _lanes[lane.Id];

    public CrossingTraffic On(Crossing crossing) => _crossings[crossing.Id];

    public JunctionTraffic At(Junction junction) => _junctions[junction.Id];

    /// <summary>Share of a roundabout's length that is covered by cars.</summary>
    public float RingLoad(int ring) => _ringLoads[ring];

    /// <summary>Somebody has waited long to enter a roundabout; from the next step on the other entries hold back.</summary>
    public void PleadFor(int ring) => _newPleas[ring] = true;

    public bool IsPleadedFor(int ring) => _pleas[ring];

    public void MeasureRings()
    {
        // Each step heeds the pleas of the one before, so the order of the junctions doesn't matter.
        (_pleas, _newPleas) = (_newPleas, _pleas);
        Array.Clear(_newPleas);
        for (var i = 0; i < _rings.Length; i++)
        {
            var (covered, length) = (0f, 0f);
            foreach (var lane in _rings[i])
            {
                length += lane.Length;
                foreach (var vehicle in On(lane).Vehicles)
                    covered += vehicle.Length + Following.StandingGap;
            }
            _ringLoads[i] = covered / length;
        }
    }
}
