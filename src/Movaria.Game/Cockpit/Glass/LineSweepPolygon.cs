namespace Movaria.Game.Cockpit.Glass;

/// <summary>What a wiper's blade has passed over between two updates.</summary>
public sealed class LineSweepPolygon
{
    private readonly Vector2[] _points = new Vector2[4];
    private Line? _currentLine;
    private Line _previousLine;

    public void UpdateLinePosition(Vector2 point1, Vector2 point2)
    {
        var line = new Line(point1, point2);
        // The first sweep has no beginning yet, and must not reach to a corner of the glass.
        (_previousLine, _currentLine) = (_currentLine ?? line, line);
    }

    /// <summary>Its corners, in order around their middle.</summary>
    public IReadOnlyList<Vector2> GetSortedPoints()
    {
        if (_currentLine is { } current)
        {
            (_points[0], _points[1], _points[2], _points[3]) = (current.P1, current.P2, _previousLine.P1, _previousLine.P2);
            SortPoints(_points);
        }

        return _points;
    }

    public static void SortPoints(Vector2[] points)
    {
        if (points.Length != 4)
            throw new ArgumentException("Array must contain exactly 4 points.");

        var centroid = CalculateCentroid(points);
        // Four need no more than this, and it leaves no garbage.
        for (int i = 1; i < 4; i++)
        {
            for (int j = i; j > 0 && AngleOf(points[j] - centroid) < AngleOf(points[j - 1] - centroid); j--)
                (points[j], points[j - 1]) = (points[j - 1], points[j]);
        }
    }

    private static Vector2 CalculateCentroid(Vector2[] points) => (points[0] + points[1] + points[2] + points[3]) / 4;

    private static float AngleOf(Vector2 way) => MathF.Atan2(way.Y, way.X);

    private readonly record struct Line(Vector2 P1, Vector2 P2);
}
