using Movaria.Roads.Navigation;
using SkiaSharp;

namespace Movaria.Game.Navigation;

/// <summary>The route that is shown, and how a map draws it.</summary>
public sealed class GPSLineRenderer
{
    public const string Destination = "MAP_DESTINATION";

    private List<float> _metresLeft = [];

    public List<Vector3> Points
    {
        get;
        set
        {
            (field, StartPoint, _metresLeft, GoalKey) = (value, 0, PathUtils.GetDistancePath(value), Destination);
            Version++;
        }
    } = [];

    /// <summary>The text for what is at its end. Each new route leads to a destination until somebody knows better.</summary>
    public string GoalKey { get; set; } = Destination;

    public int PointCount => Points.Count;

    /// <summary>The first point that is drawn; those before it lie behind the car.</summary>
    public int StartPoint
    {
        get;
        set
        {
            Version += field == value ? 0 : 1;
            field = Math.Max(0, value);
        }
    }

    public bool IsShown => StartPoint < PointCount - 1;

    /// <summary>Grows with every change.</summary>
    public int Version { get; private set; }

    public Vector3 DirectionAt(int point) => Vector3.Normalize(Points[Math.Min(point + 1, PointCount - 1)] - Points[Math.Max(point - 1, 0)]);

    public float MetresTo(int point) => _metresLeft[StartPoint] - _metresLeft[point];

    public void Paint(Painter painter, in MapView view, float thickness)
    {
        Stroke(painter, view, Palette.Ink, thickness + 3);
        Stroke(painter, view, Palette.Signal, thickness);
    }

    private void Stroke(Painter painter, in MapView view, SKColor colour, float thickness)
    {
        for (int from = StartPoint, to; from < PointCount - 1; from = to)
        {
            to = EndOfStraight(from);
            SKPoint a = view.Show(Points[from]),
                b = view.Show(Points[to]);
            if (SKRect.Inflate(new SKRect(a.X, a.Y, b.X, b.Y).Standardized, thickness, thickness).IntersectsWith(view.Area))
                painter.Line(a.X, a.Y, b.X, b.Y, colour, thickness, round: true);
        }
    }

    // A straight street is one stroke instead of fifty.
    private int EndOfStraight(int from)
    {
        int to = from + 1;
        var direction = Vector3.Normalize(Points[to] - Points[from]);
        while (to + 1 < PointCount && IsAhead(Points[to + 1] - Points[from]))
            to++;
        return to;

        bool IsAhead(Vector3 way) => Vector3.Cross(way, direction).LengthSquared() < 0.3f && Vector3.Dot(way, direction) > 0;
    }
}
