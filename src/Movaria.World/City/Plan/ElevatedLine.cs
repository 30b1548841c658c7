using Movaria.Roads.Description;
using Movaria.Roads.Geometry;
using Movaria.Roads.Network;

namespace Movaria.City.Plan;

/// <summary>The course of an elevated railway, and the places between the lanes where its columns stand.</summary>
public sealed class ElevatedLine
{
    /// <summary>Of the rails above the street.</summary>
    public const float Height = 8.1f;
    public const float HalfWidth = 4.1f,
        TrackOffset = 1.95f;

    /// <summary>Radius of the bends at street corners.</summary>
    private const float Bend = 24,
        BentSpacing = 15;

    /// <summary>Lies on the street; the tracks run above it.</summary>
    public Curve Line { get; }
    public IReadOnlyList<float> Stations { get; }

    /// <summary>Distances along the line with the sideways places of two columns.</summary>
    public IReadOnlyList<(float Along, float Left, float Right)> Bents { get; }

    private readonly Trace _trace;

    public ElevatedLine(ElevatedRailway railway, RoadNetwork network)
    {
        var corners = railway.Points.Select(p => new Vector2(p[0], p[1])).ToList();
        var line = new List<Vector3>();
        for (var i = 0; i <= corners.Count; i++)
        {
            Vector2 at = corners[i % corners.Count],
                before = Vector2.Normalize(corners[(i + corners.Count - 1) % corners.Count] - at) * Bend,
                after = Vector2.Normalize(corners[(i + 1) % corners.Count] - at) * Bend;
            if (i == 0)
            {
                line.Add(Ground.Up(at + after));
                continue;
            }
            for (var k = 0; k <= 12; k++)
            {
                var t = k / 12f;
                line.Add(Ground.Up(at + before * (1 - t) * (1 - t) + after * t * t));
            }
        }
        Line = network.Relief.Lay(new Curve(line));
        Stations = [.. railway.Stations.Select(p => Line.Project(new Vector3(p[0], 0, p[1])).Along)];
        _trace = new Trace(Line);
        var bents = new List<(float, float, float)>();
        for (var s = 0f; s < Line.Length; s += BentSpacing)
            if (FindRoom(network, s, -1) is { } left && FindRoom(network, s, 1) is { } right)
                bents.Add((s, left, right));
        Bents = bents;
    }

    /// <summary>Whether something tall here would touch the tracks.</summary>
    public bool IsAbove(Vector2 p, float margin = 0) => _trace.Distance(p, HalfWidth + margin) < HalfWidth + margin;

    /// <summary>The place nearest to the tracks that no car passes over.</summary>
    private float? FindRoom(RoadNetwork network, float along, int side)
    {
        const float nearest = 2.4f,
            farthest = 9,
            room = 2.45f;
        for (var x = nearest; x < farthest; x += .25f)
        {
            var p = Line.At(along) + Ground.Right(Line.DirectionAt(along)) * x * side;
            if (network.Index.Nearest(p, room) is null)
                return x * side;
        }
        return null;
    }
}
