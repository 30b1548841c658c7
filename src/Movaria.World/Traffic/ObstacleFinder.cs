using Movaria.Roads.Network;

namespace Movaria.Traffic;

/// <summary>Finds the stretches of lanes that a box on the road covers.</summary>
internal static class ObstacleFinder
{
    private const float HalfCarWidth = 0.9f;
    private const float CircleSpacing = 1.5f;
    private const float SecondsAhead = 0.8f;

    public static IEnumerable<(Lane Lane, float Rear, float Front)> Find(LaneIndex index, Obstacle obstacle)
    {
        var reach = obstacle.Width / 2 + HalfCarWidth;
        var covered = new Dictionary<Lane, (float Rear, float Front)>();
        // Circles along the middle line are close enough for a car, and stay cheap.
        for (var along = -obstacle.Length / 2; along < obstacle.Length / 2 + obstacle.Speed * SecondsAhead; along += CircleSpacing)
        {
            var isBody = along <= obstacle.Length / 2;
            foreach (var hit in index.Near(obstacle.Position + obstacle.Heading * along, reach))
            {
                // Those who cross its way or come towards it must see a moving car early; those in the same lane follow its tail.
                if (!isBody && Vector3.Dot(hit.Lane.Curve.DirectionAt(hit.Along), obstacle.Heading) > 0.7f)
                    continue;
                covered[hit.Lane] = covered.TryGetValue(hit.Lane, out var range)
                    ? (MathF.Min(range.Rear, hit.Along), MathF.Max(range.Front, hit.Along))
                    : (hit.Along, hit.Along);
            }
        }
        foreach (var (lane, (rear, front)) in covered)
            yield return (lane, rear - 0.3f, front + 0.3f);
    }
}
