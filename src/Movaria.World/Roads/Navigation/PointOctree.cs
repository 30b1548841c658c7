namespace Movaria.Roads.Navigation;

/// <summary>Numbered points, sorted into ever smaller boxes once, so that those near a place are found quickly.</summary>
internal sealed class PointOctree
{
    private const float SmallestBox = 20;
    private const int FewPoints = 16;

    private readonly Vector3 _min,
        _max;
    private readonly (int Id, Vector3 Position)[] _points = [];
    private readonly PointOctree[] _children = [];

    public PointOctree((int Id, Vector3 Position)[] points)
    {
        (_min, _max) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
        foreach (var (_, position) in points)
            (_min, _max) = (Vector3.Min(_min, position), Vector3.Max(_max, position));

        if (points.Length <= FewPoints || Vector3.Distance(_min, _max) <= SmallestBox)
        {
            _points = points;
            return;
        }

        var middle = (_min + _max) / 2;
        _children =
        [
            .. points
                .GroupBy(point => (point.Position.X > middle.X, point.Position.Y > middle.Y, point.Position.Z > middle.Z))
                .Select(octant => new PointOctree([.. octant])),
        ];
    }

    public void Collect(Vector3 centre, float radius, List<int> found)
    {
        if (Vector3.DistanceSquared(centre, Vector3.Min(Vector3.Max(centre, _min), _max)) > radius * radius)
            return;

        foreach (var child in _children)
            child.Collect(centre, radius, found);
        foreach (var (id, position) in _points)
        {
            if (Vector3.DistanceSquared(centre, position) <= radius * radius)
                found.Add(id);
        }
    }

    /// <summary>Those that lie within a radius of a ray.</summary>
    public void CollectAlong(Vector3 origin, Vector3 direction, float radius, List<int> found)
    {
        if (DistanceToRay((_min + _max) / 2) > radius + Vector3.Distance(_min, _max) / 2)
            return;

        foreach (var child in _children)
            child.CollectAlong(origin, direction, radius, found);
        foreach (var (id, position) in _points)
        {
            if (DistanceToRay(position) <= radius)
                found.Add(id);
        }

        float DistanceToRay(Vector3 point) => Vector3.Distance(point, origin + direction * MathF.Max(0, Vector3.Dot(point - origin, direction)));
    }
}
