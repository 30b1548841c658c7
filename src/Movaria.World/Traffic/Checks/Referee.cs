using Movaria.Roads.Geometry;
using Movaria.Roads.Network;
using Movaria.Traffic.Junctions;

namespace Movaria.Traffic.Checks;

/// <summary>Watches the traffic from outside and writes down every fault. It trusts only what can be seen: poses, lanes and lamps.</summary>
public sealed class Referee(TrafficWorld world)
{
    private readonly Dictionary<int, Lane> _lanes = [];
    private readonly HashSet<(int, int)> _crashes = [];
    private readonly HashSet<int> _stuck = [];
    private readonly Dictionary<(int, int), List<Vehicle>> _cells = [];
    private double _speeds;
    private long _samples;

    public int Crashes => _crashes.Count;
    public int RedLights { get; private set; }

    /// <summary>Cars that stood for more than three minutes.</summary>
    public int Stuck => _stuck.Count;
    public float LongestWait { get; private set; }
    public int PeopleHit { get; private set; }
    public double MeanSpeed => _samples == 0 ? 0 : _speeds / _samples * 3.6;
    public long JunctionsPassed { get; private set; }
    public List<string> Notes { get; } = [];

    public void Watch(float time)
    {
        foreach (var vehicle in world.Vehicles)
        {
            _speeds += vehicle.Speed;
            _samples++;
            if (vehicle.Waiting > 180 && _stuck.Add(vehicle.Id) && Notes.Count < 30)
                Notes.Add(
                    $"{time:0.0} s: {vehicle.Type.Name} {vehicle.Id} stuck ({vehicle.Refusal}) {vehicle.Remaining:0.0} m before the end of {vehicle.Lane} at {vehicle.Pose.Position}"
                );
            LongestWait = MathF.Max(LongestWait, vehicle.Waiting);
            if (_lanes.TryGetValue(vehicle.Id, out var last) && last != vehicle.Lane && vehicle.Lane is TurnLane turn)
            {
                JunctionsPassed++;
                if (world.SignalsAt(turn.Junction)?.ColourOf(turn) == SignalColour.Red)
                {
                    RedLights++;
                    if (Notes.Count < 30)
                        Notes.Add($"{time:0.0} s: {vehicle.Type.Name} {vehicle.Id} ran a red light at {vehicle.Speed * 3.6f:0} km/h");
                }
            }
            _lanes[vehicle.Id] = vehicle.Lane;
        }
        FindCrashes(time);
    }

    private void FindCrashes(float time)
    {
        foreach (var cell in _cells.Values)
            cell.Clear();
        foreach (var vehicle in world.Vehicles)
        {
            var key = Cell(vehicle.Pose.Position);
            if (!_cells.TryGetValue(key, out var cell))
                _cells[key] = cell = [];
            cell.Add(vehicle);
        }
        foreach (var vehicle in world.Vehicles)
        {
            var (x, z) = Cell(vehicle.Pose.Position);
            for (var dx = -1; dx <= 1; dx++)
            for (var dz = -1; dz <= 1; dz++)
                if (_cells.TryGetValue((x + dx, z + dz), out var cell))
                    foreach (var other in cell)
                        if (other.Id > vehicle.Id && Touch(vehicle, other) && _crashes.Add((vehicle.Id, other.Id)) && Notes.Count < 30)
                            Notes.Add($"{time:0.0} s: {Describe(vehicle)} touched {Describe(other)}");
        }
        foreach (var walker in world.People.Walkers)
        {
            if (walker.Link.Crossing is null)
                continue;
            var (x, z) = Cell(walker.Position);
            for (var dx = -1; dx <= 1; dx++)
            for (var dz = -1; dz <= 1; dz++)
                if (_cells.TryGetValue((x + dx, z + dz), out var cell))
                    foreach (var vehicle in cell)
                        if (vehicle.Speed > 0.5f && Covers(vehicle, walker.Position))
                        {
                            PeopleHit++;
                            if (Notes.Count < 30)
                                Notes.Add($"{time:0.0} s: {Describe(vehicle)} hit somebody on crossing {walker.Link.Crossing.Id}");
                        }
        }
    }

    private static string Describe(Vehicle vehicle) =>
        $"{vehicle.Type.Name} {vehicle.Id} ({(vehicle.Lane is TurnLane ? "turn" : vehicle.Lane)}{(vehicle.Lane is TurnLane turn ? $" from {turn.From.Road!.Description.Id} {turn.Direction} to {turn.To.Road!.Description.Id}" : "")}, {vehicle.Along:0.0} of {vehicle.Lane.Length:0.0} m, {vehicle.Speed:0.0} m/s, side {vehicle.Lateral:0.0})";

    private static (int, int) Cell(Vector3 point) => ((int)MathF.Floor(point.X / 14), (int)MathF.Floor(point.Z / 14));

    private static bool Covers(Vehicle vehicle, Vector3 point)
    {
        var offset = point - vehicle.Pose.Position;
        return MathF.Abs(Vector3.Dot(offset, vehicle.Pose.Heading)) < vehicle.Length / 2
            && MathF.Abs(Vector3.Dot(offset, Ground.Right(vehicle.Pose.Heading))) < vehicle.Type.Width / 2;
    }

    /// <summary>Two boxes overlap when no side of either separates them.</summary>
    private static bool Touch(Vehicle a, Vehicle b)
    {
        var offset = b.Pose.Position - a.Pose.Position;
        if (MathF.Abs(offset.Y) > 3)
            return false;
        Span<Vector3> sides = [a.Pose.Heading, Ground.Right(a.Pose.Heading), b.Pose.Heading, Ground.Right(b.Pose.Heading)];
        foreach (var side in sides)
            if (MathF.Abs(Vector3.Dot(offset, side)) > Reach(a, side) + Reach(b, side))
                return false;
        return true;

        static float Reach(Vehicle vehicle, Vector3 side) =>
            MathF.Abs(Vector3.Dot(vehicle.Pose.Heading, side)) * vehicle.Length / 2
            + MathF.Abs(Vector3.Dot(Ground.Right(vehicle.Pose.Heading), side)) * vehicle.Type.Width / 2;
    }
}
