using Movaria.Roads.Network;

namespace Movaria.Traffic;

/// <summary>Finds the stretches of lanes that things on the road cover, and tells those lanes.</summary>
internal sealed class ObstacleFinder(TrafficState state)
{
    private const float HalfCarWidth = 0.9f;
    private const float CircleSpacing = 1.5f;
    private const float SecondsAhead = 0.8f;

    private readonly Dictionary<Lane, (float Rear, float Front)> _covered = new(64);

    /// <summary>Those with something on them.</summary>
    public List<LaneTraffic> Lanes { get; } = new(256);

    public void Place(List<Obstacle> obstacles, List<Vehicle> vehicles)
    {
        foreach (var lane in Lanes)
            lane.Obstacles.Clear();
        Lanes.Clear();
        foreach (var obstacle in obstacles)
            Place(obstacle, null);
        foreach (var vehicle in vehicles)
        {
            if (vehicle.Detour is null)
                continue;
            // Who drives around something is in the way of the other lanes.
            var self = vehicle.AsObstacle;
            (self.Position, self.Heading, self.Speed) = (vehicle.Pose.Position, vehicle.Pose.Heading, vehicle.Speed);
            Place(self, vehicle.Lane);
        }
    }

    private void Place(Obstacle obstacle, Lane? except)
    {
        FindCovered(obstacle);
        foreach (var (lane, (rear, front)) in _covered)
        {
            if (lane == except)
                continue;
            var traffic = state.On(lane);
            var speed = obstacle.Speed * Vector3.Dot(obstacle.Heading, lane.Curve.DirectionAt(front));
            traffic.Obstacles.Add(new LaneObstacle(obstacle, rear - 0.3f, front + 0.3f, MathF.Max(0, speed)));
            Lanes.Add(traffic);
        }
    }

    private void FindCovered(Obstacle obstacle)
    {
        var reach = obstacle.Width / 2 + HalfCarWidth;
        var (tail, nose) = (-obstacle.Length / 2, obstacle.Length / 2);
        _covered.Clear();
        // Circles along the middle line are close enough for a car, and stay cheap.
        for (var along = tail; along < nose + MathF.Max(obstacle.Speed, 0) * SecondsAhead; along += CircleSpacing)
        {
            foreach (var hit in state.Network.Index.Near(obstacle.Position + obstacle.Heading * along, reach))
            {
                // Those who cross its way or come towards it must see a moving car early; those in the same lane follow its tail.
                if (along > nose && Vector3.Dot(hit.Lane.Curve.DirectionAt(hit.Along), obstacle.Heading) > 0.7f)
                    continue;
                _covered[hit.Lane] = _covered.TryGetValue(hit.Lane, out var range)
                    ? (MathF.Min(range.Rear, hit.Along), MathF.Max(range.Front, hit.Along))
                    : (hit.Along, hit.Along);
            }
        }
    }
}
