using Movaria.Roads.Description;
using static Movaria.Rendering.Easing;

namespace Movaria.Roads.Geometry;

/// <summary>
/// The ground that roads lie on: smooth, and level wherever roads meet. Being a function of the place alone, it gives
/// the same height to every road that passes there.
/// </summary>
public sealed class Relief
{
    /// <summary>Level ground around a junction, a service, and the long merges of a motorway.</summary>
    private const float Crossing = 26,
        Lanes = 13,
        Service = 38,
        Merge = 95;

    private readonly record struct Wave(Vector2 Way, float Shift, float Height);

    private readonly record struct Level(Vector2 Middle, float Radius, float Fade, float Height);

    private readonly LandShape? _shape;
    private readonly List<Wave> _waves = [];

    /// <summary>Lifts the land, so that the valleys between its waves lie at about 0.</summary>
    private readonly float _floor;
    private readonly List<Level> _levels = [];

    public Relief(MapDescription map)
    {
        _shape = map.Land;
        if (_shape is null)
            return;
        _floor = _shape.Swells.Sum(swell => swell.Height) / 2;
        var dice = new Dice(_shape.Seed * 71 + 5);
        foreach (var swell in _shape.Swells)
            for (var i = 0; i < 3; i++)
            {
                // Three directions that share no multiple, so that the pattern doesn't repeat.
                var (sin, cos) = MathF.SinCos(i * 1.05f + dice.Between(-.25f, .25f));
                var length = swell.Length * dice.Between(.85f, 1.2f);
                _waves.Add(new Wave(new Vector2(cos, sin) * (MathF.Tau / length), dice.Between(0, MathF.Tau), swell.Height * .26f));
            }
        foreach (var (x, z, radius, fade, y) in _shape.Levels)
            _levels.Add(new Level(new Vector2(x, z), radius, fade, y ?? Rolling(new Vector2(x, z))));
        // A junction in a town has the height of the town.
        _levels.AddRange([
            .. Meetings(map)
                .Concat(Services(map))
                .Select(level => new Level(new Vector2(level.X, level.Z), level.Radius, level.Fade, At(new Vector2(level.X, level.Z)))),
        ]);
    }

    /// <summary>A map without land of its own is one plane at height 0.</summary>
    public bool IsFlat => _shape is null;

    public float At(Vector2 p)
    {
        if (_shape is null)
            return 0;
        var (rest, weights, heights) = (1f, 0f, 0f);
        foreach (var level in _levels)
        {
            var squared = Vector2.DistanceSquared(level.Middle, p);
            var reach = level.Radius + level.Fade;
            if (squared >= reach * reach)
                continue;
            var weight = 1 - Smooth(level.Radius, reach, MathF.Sqrt(squared));
            // Where two reach each other, the nearer one counts far more.
            var pull = weight * weight / MathF.Max(1.0001f - weight, 1e-4f);
            (rest, weights, heights) = (rest * (1 - weight), weights + pull, heights + pull * level.Height);
        }
        return rest >= 1 ? Rolling(p) : float.Lerp(heights / weights, Rolling(p), rest);
    }

    /// <summary>Lays a path onto the land. Its own heights count from the ground.</summary>
    /// <param name="straight">Stretches, as shares of the length, that go straight from end to end whatever the land does there.</param>
    public Curve Lay(Curve path, params IEnumerable<float[]> straight)
    {
        if (IsFlat)
            return path;
        Vector3[] points = [.. path.Points];
        for (var i = 0; i < points.Length; i++)
            points[i].Y += At(Ground.Flat(points[i]));
        foreach (var stretch in straight)
        {
            int from = Math.Max(1, (int)(stretch[0] * (points.Length - 1))),
                to = Math.Min(points.Length - 2, (int)(stretch[1] * (points.Length - 1)));
            float start = points[from].Y,
                end = points[to].Y,
                steps = to - from,
                climbBefore = (start - points[from - 1].Y) * steps,
                climbAfter = (points[to + 1].Y - end) * steps;
            for (var i = from + 1; i < to; i++)
            {
                float t = (i - from) / steps,
                    s = 1 - t;
                // The slopes at both ends fade out soon: a bridge is no wave.
                points[i].Y = float.Lerp(start, end, Smooth(0, 1, t)) + climbBefore * t * s * s * s * s + -climbAfter * s * t * t * t * t;
            }
        }
        return new Curve(points);
    }

    private float Rolling(Vector2 p)
    {
        var height = _floor;
        foreach (var wave in _waves)
            height += wave.Height * MathF.Sin(Vector2.Dot(wave.Way, p) + wave.Shift);
        foreach (var hill in _shape!.Hills)
        {
            var distance = Vector2.Distance(p, new Vector2(hill.X, hill.Z)) / hill.Radius;
            if (distance < 1)
                height += hill.Height * (1 - Smooth(hill.Top, 1, distance));
        }
        return height;
    }

    /// <summary>The level ground that services beside country roads stand on. Those in towns have that of the town.</summary>
    private static IEnumerable<LevelGround> Services(MapDescription map)
    {
        var nodes = map.Nodes.ToDictionary(node => node.Id, node => new Vector3(node.X, 0, node.Z));
        foreach (var service in map.Services)
            if (map.Roads.Find(road => road.Id == service.Road) is { } road && map.Kinds[road.Kind].IsOpen)
            {
                var path = CurveBuilder.Through([nodes[road.From], .. road.Via.Select(p => new Vector3(p[0], 0, p[1])), nodes[road.To]], null, null);
                var place = path.At(path.Length * service.At);
                yield return new LevelGround(place.X, place.Z, Service, 90);
            }
    }

    private static IEnumerable<LevelGround> Meetings(MapDescription map)
    {
        var arms = map.Roads.SelectMany(road => new[] { (Node: road.From, road), (Node: road.To, road) }).ToLookup(end => end.Node, end => end.road);
        foreach (var node in map.Nodes)
        {
            if (arms[node.Id].Count() < 3)
                continue;
            var isMerge = arms[node.Id].All(road => map.Kinds[road.Kind].IsMotorway);
            var radius =
                isMerge ? Merge
                : node.Control == JunctionControl.Roundabout ? node.Radius + Crossing
                : arms[node.Id].All(road => map.Kinds[road.Kind].Style == RoadStyle.Lane) ? Lanes
                : Crossing;
            yield return new LevelGround(node.X, node.Z, radius, isMerge ? 200 : 90);
        }
    }
}
