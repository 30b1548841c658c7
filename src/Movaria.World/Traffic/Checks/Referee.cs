/*
 * Counts collisions, red lights run, long waits and people hit on crossings. Each call of Watch
 * empties a grid of cells, checks every vehicle's driver, tests its bodies against those already
 * in the grid and then enters them; walkers are checked last, against the full grid. Counters and
 * notes add up over all calls.
 */
using Movaria.Roads.Network;
using Movaria.Traffic.Junctions;

namespace Movaria.Traffic.Checks;

/// <summary>Watches the traffic from outside and writes down every fault. It trusts only what can be seen: poses, lanes and lamps.</summary>
public sealed class Referee(TrafficWorld world)
{
    private const int MostNotes = 30;
    /// <summary>
    /// Near looks one cell around, which guarantees only 14 m on either axis; bodies that can touch
    /// with their middles farther apart need larger cells.
    /// </summary>
    private const float CellSize = 14;
    private const float StuckAfter = 180;

    private readonly Dictionary<int, Lane> _lanes = [];
    private readonly HashSet<(int, int)> _crashes = [];
    private readonly HashSet<int> _stuck = [];
    private readonly Dictionary<(int X, int Z), List<Vehicle>> _cells = [];
    private readonly List<Vehicle> _near = [];
    /// <summary>
    /// A sum in m/s with one sample per vehicle and call, so standing vehicles pull the mean down
    /// too.
    /// </summary>
    private double _speeds;
    private long _samples;
    private float _time;

    public int Crashes => _crashes.Count;
    public int RedLights { get; private set; }

    /// <summary>Cars that stood for more than three minutes.</summary>
    public int Stuck => _stuck.Count;
    public float LongestWait { get; private set; }
    public int PeopleHit { get; private set; }

    /// <summary>In km/h.</summary>
    public double MeanSpeed => _samples == 0 ? 0 : _speeds / _samples * 3.6;
    public List<string> Notes { get; } = [];

    public void Watch(float time)
    {
        _time = time;
        foreach (var cell in _cells.Values)
            cell.Clear();
        foreach (var vehicle in world.Vehicles)
        {
            WatchDriver(vehicle);
            for (var car = 0; car < vehicle.Type.Cars; car++)
            {
                var outline = vehicle.OutlineOf(car);
                // The vehicle's body is entered only after this test, so the later of two vehicles
                // tests the earlier one. The set of id pairs keeps a lasting touch from counting
                // again.
                foreach (var other in Near(outline.Middle))
                    if (other != vehicle && other.Touches(outline) && _crashes.Add((vehicle.Id, other.Id)))
                        Note($"{vehicle} touched {other}");
                var key = CellOf(outline.Middle);
                if (!_cells.TryGetValue(key, out var cell))
                    _cells[key] = cell = [];
                cell.Add(vehicle);
            }
        }
        WatchCrossings();
    }

    private void WatchDriver(Vehicle vehicle)
    {
        (_speeds, _samples) = (_speeds + vehicle.Speed, _samples + 1);
        LongestWait = MathF.Max(LongestWait, vehicle.Waiting);
        if (vehicle.Waiting > StuckAfter && _stuck.Add(vehicle.Id))
            Note($"{vehicle} is stuck at {vehicle.Pose.Position}");
        var hasEntered = _lanes.TryGetValue(vehicle.Id, out var last) && last != vehicle.Lane;
        _lanes[vehicle.Id] = vehicle.Lane;
        // Counts only in the call that first sees the vehicle on this turn, so a light that goes
        // red behind it is no fault. Without signals the colour is null, which doesn't equal Red.
        if (hasEntered && vehicle.Lane is TurnLane turn && world.SignalsAt(turn.Junction)?.ColourOf(turn) == SignalColour.Red)
        {
            RedLights++;
            Note($"{vehicle} ran a red light");
        }
    }

    private void WatchCrossings()
    {
        foreach (var walker in world.People.Walkers.Where(walker => walker.Link.Crossing is not null))
        foreach (var vehicle in Near(walker.Position))
            if (MathF.Abs(vehicle.Velocity) > 0.5f && vehicle.Touches(new Outline(walker.Position, Vector3.UnitZ, 0, 0)))
            {
                PeopleHit++;
                Note($"{vehicle} hit somebody on crossing {walker.Link.Crossing!.Id}");
            }
    }

    /// <summary>
    /// The returned list is shared and the next call overwrites it.
    /// </summary>
    private List<Vehicle> Near(Vector3 point)
    {
        _near.Clear();
        var (x, z) = CellOf(point);
        for (var dx = -1; dx <= 1; dx++)
        for (var dz = -1; dz <= 1; dz++)
            if (_cells.TryGetValue((x + dx, z + dz), out var cell))
                _near.AddRange(cell);
        return _near;
    }

    private void Note(string fault)
    {
        if (Notes.Count < MostNotes)
            Notes.Add($"{_time:0.0} s: {fault}");
    }

    /// <summary>
    /// Floor keeps cells equally wide below zero: x = -3 gives -1, where a plain cast would give 0.
    /// </summary>
    private static (int X, int Z) CellOf(Vector3 point) => ((int)MathF.Floor(point.X / CellSize), (int)MathF.Floor(point.Z / CellSize));
}
