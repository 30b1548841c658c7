using Movaria.Roads.Geometry;
using Movaria.Roads.Network;

namespace Movaria.Traffic.Obstacles;

/// <summary>Finds the stretches of lanes that things on the road cover, and tells those lanes.</summary>
internal sealed class ObstacleFinder(TrafficState state)
{
    /// <summary>Of the largest vehicle in the traffic.</summary>
    private const float Widest = 2.55f,
        Longest = 12;
    private const float SliceSpacing = 1.2f;
    private const float SecondsAhead = 0.8f;

    /// <summary>Seconds, enough for a queue at a red light. An indicator that is on for longer has been forgotten.</summary>
    private const float LongestAsking = 60;

    private readonly Dictionary<Lane, LaneObstacle> _covered = new(64);
    private LaneTraffic? _asked;
    private float _secondsAsking;

    /// <summary>Those with something on them.</summary>
    public List<LaneTraffic> Lanes { get; } = new(256);

    public void Place(List<Obstacle> obstacles, List<Vehicle> vehicles, float seconds)
    {
        foreach (var lane in Lanes)
        {
            lane.Obstacles.Clear();
            TellJunctions(lane.Lane, hasObstacles: false);
        }
        Lanes.Clear();
        _asked?.Asking = null;
        foreach (var obstacle in obstacles)
        {
            FindCovered(obstacle);
            foreach (var (lane, covered) in _covered)
                Add(lane, covered);
            if (obstacle.IsPlayer)
                AskForLane(obstacle, seconds);
        }
        foreach (var vehicle in vehicles)
            if (vehicle.Detour is { Beside: { } beside } detour)
                Claim(vehicle, beside, detour.End);
    }

    /// <summary>Who overtakes needs the lane beside all the way to where he is back in his own.</summary>
    private void Claim(Vehicle vehicle, Lane beside, float end)
    {
        var (from, to) = (beside.Abreast(vehicle.Lane, vehicle.Along - vehicle.Length), beside.Abreast(vehicle.Lane, MathF.Max(end, vehicle.Along)));
        Add(beside, new LaneObstacle(vehicle.AsObstacle, MathF.Min(from, to), MathF.Max(from, to), Left: -1, Right: 1, Facing: 0, Bend: 0));
    }

    private void Add(Lane lane, LaneObstacle obstacle)
    {
        var traffic = state.On(lane);
        if (traffic.Obstacles.Count == 0)
            Lanes.Add(traffic);
        traffic.Obstacles.Add(obstacle);
        TellJunctions(lane, hasObstacles: true);
    }

    private void TellJunctions(Lane lane, bool hasObstacles)
    {
        state.At(lane.End!).HasObstacles = hasObstacles;
        if (lane is TurnLane turn)
            state.At(turn.To.End!).HasObstacles = hasObstacles;
    }

    private void AskForLane(Obstacle player, float seconds)
    {
        _secondsAsking = player.Indicator is Indicator.Left or Indicator.Right ? _secondsAsking + seconds : 0;
        if (_secondsAsking is 0 or > LongestAsking)
            return;
        if (state.Network.Index.Nearest(player.Position, 2, player.Heading, includeTurns: false) is not var (lane, along, _))
            return;
        if ((player.Indicator == Indicator.Left ? lane.Left : lane.Right) is not { } wanted)
            return;
        along = wanted.Abreast(lane, along);
        _asked = state.On(wanted);
        _asked.Asking = new LaneObstacle(player, along - player.Length / 2, along + player.Length / 2, Left: -1, Right: 1, Facing: 1, Bend: 0);
    }

    /// <summary>Cuts it into slices from tail to nose, and on to where it will be in a moment.</summary>
    private void FindCovered(Obstacle obstacle)
    {
        _covered.Clear();
        var (slices, nose) = ((int)MathF.Ceiling(obstacle.Length / SliceSpacing), obstacle.Length / 2);
        var spacing = obstacle.Length / slices;
        var all = slices + (int)(MathF.Max(obstacle.Speed, 0) * SecondsAhead / spacing);
        var reach = obstacle.Width / 2 + LaneObstacle.Sweep(Widest, Longest, bend: 1);
        var (point, heading) = (obstacle.Position - obstacle.Heading * nose, obstacle.Heading);
        for (var slice = 0; slice <= all; slice++)
        {
            foreach (var hit in state.Network.Index.Near(point, reach))
                Cover(obstacle, point, heading, hit, isAhead: slice > slices);
            // Straight on out of a bend it would seem to head for the oncoming cars.
            if (slice >= slices && slice < all)
                heading = Vector3.Normalize(heading + Ground.Right(heading) * obstacle.YawRate * spacing / obstacle.Speed);
            point += heading * spacing;
        }
    }

    private void Cover(Obstacle obstacle, Vector3 point, Vector3 heading, LanePoint hit, bool isAhead)
    {
        var (curve, half) = (hit.Lane.Curve, obstacle.Width / 2);
        var (direction, way) = (curve.DirectionAt(hit.Along), point - curve.At(hit.Along));
        var facing = Vector3.Dot(heading, direction);
        var (wide, deep) = (half * MathF.Abs(facing), half * MathF.Sqrt(MathF.Max(0, 1 - facing * facing)));
        // Those who cross its way or come towards it must see a moving car early; those in the same lane follow its tail.
        if (isAhead && facing > 0.7f || MathF.Abs(Vector3.Dot(way, direction)) > deep + 0.5f)
            return;
        var (aside, bend) = (Vector3.Dot(way, Ground.Right(direction)), 1 / curve.RadiusNear(hit.Along));
        if (MathF.Abs(aside) - wide > LaneObstacle.Sweep(Widest, Longest, bend))
            return;

        var slice = new LaneObstacle(obstacle, hit.Along - deep, hit.Along + deep, aside - wide, aside + wide, facing, bend);
        _covered[hit.Lane] = _covered.TryGetValue(hit.Lane, out var known) ? Join(known, slice) : slice;
    }

    private static LaneObstacle Join(LaneObstacle a, LaneObstacle b) =>
        (a.Rear < b.Rear ? a : b) with
        {
            Front = MathF.Max(a.Front, b.Front),
            Left = MathF.Min(a.Left, b.Left),
            Right = MathF.Max(a.Right, b.Right),
            Bend = MathF.Max(a.Bend, b.Bend),
        };
}
