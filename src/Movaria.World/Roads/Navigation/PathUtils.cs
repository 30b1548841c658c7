namespace Movaria.Roads.Navigation;

public static class PathUtils
{
    /// <summary>For each point of a route, the metres still to go.</summary>
    public static List<float> GetDistancePath(IReadOnlyList<Vector3> path)
    {
        var left = new float[path.Count];
        for (int i = path.Count - 2; i >= 0; i--)
            left[i] = left[i + 1] + Vector3.Distance(path[i], path[i + 1]);
        return [.. left];
    }
}
