using System.Runtime.CompilerServices;
using Movaria.City.Blocks;
using Movaria.Roads.Geometry;

namespace Movaria.City.Plan;

/// <summary>A curve on the ground in long steps, for the many questions "how far is it from here to the river?".</summary>
public sealed class Trace
{
    private const float Step = 22;
    private readonly Vector2[] _points;
    private readonly Vector2 _low,
        _high;

    public Trace(Curve curve, float from = 0, float to = float.MaxValue)
    {
        to = MathF.Min(to, curve.Length);
        var steps = Math.Max(1, (int)MathF.Ceiling((to - from) / Step));
        _points = [.. Enumerable.Range(0, steps + 1).Select(i => Ground.Flat(curve.At(from + (to - from) * i / steps)))];
        (_low, _high) = (_points.Aggregate(Vector2.Min), _points.Aggregate(Vector2.Max));
    }

    /// <summary>Metres to the line; beyond <paramref name="reach"/> any larger number will do.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public float Distance(Vector2 p, float reach = float.MaxValue)
    {
        var outside = Vector2.Max(Vector2.Max(_low - p, p - _high), Vector2.Zero).Length();
        if (outside > reach)
            return outside;
        var best = float.MaxValue;
        for (var i = 0; i + 1 < _points.Length; i++)
            best = MathF.Min(best, Polygon.DistanceToSegment(p, _points[i], _points[i + 1]));
        return best;
    }
}
