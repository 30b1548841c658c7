using Movaria.Roads.Description;
using Movaria.Roads.Geometry;
using Movaria.Roads.Network;

namespace Movaria.City.Plan;

/// <summary>A road between its stop lines as it is drawn. It shares its axis with the lanes, so paint and traffic agree.</summary>
public sealed class RoadShape
{
    private Tuple<List<Vector3>, List<Vector3>>? _edges;

    public RoadSection Section { get; }
    public Road Road => Section.Description;
    public RoadKind Kind => Section.Kind;
    public Curve Axis => Section.Axis;
    public float Length => Axis.Length;
    public bool IsMotorway => Kind.IsMotorway;

    /// <summary>Has kerbs, and houses beside it.</summary>
    public bool IsStreet => !Kind.IsMotorway && !Kind.IsOpen;
    public bool IsStraight { get; }

    /// <summary>Distances along the axis at which cross-sections are built.</summary>
    public float[] Stations { get; }

    public RoadShape(RoadSection section)
    {
        Section = section;
        Vector3 start = Axis.At(0),
            end = Axis.At(Length),
            way = Vector3.Normalize(end - start);
        IsStraight = true;
        foreach (var p in Axis.Points)
            IsStraight &= Vector3.Cross(p - start, way).Length() < .04f;
        var step =
            Kind.Style == RoadStyle.Highway || IsMotorway && !Kind.IsOpen ? 9f
            // Beside a level crossing the verge changes its shape.
            : IsStraight && !(Kind.IsOpen && section.Lanes.Any(lane => lane.RailwayAt is not null)) ? 26
            : 5;
        var count = Math.Max(1, (int)MathF.Ceiling(Length / step));
        Stations = [.. Enumerable.Range(0, count + 1).Select(i => Length * i / count)];
    }

    public bool IsInTunnel(float along, float margin = 0) =>
        Road.Tunnel is { } tunnel && along > tunnel[0] * Length - margin && along < tunnel[1] * Length + margin;

    /// <summary>Sideways position of a kerb: 1 is the right one, -1 the left one.</summary>
    public float Kerb(int side) => side > 0 ? Section.KerbRight : -Section.KerbLeft;

    /// <summary>Half way between the kerbs; the axis of a one-way road lies at its edge.</summary>
    public float Middle => (Kerb(1) + Kerb(-1)) / 2;

    /// <summary>Sideways position of the back of a pavement.</summary>
    public float Back(int side) => Kerb(side) + side * Kind.Pavement;

    /// <summary>Unit direction on the ground plane, smoothed over a few metres so that offset edges stay even.</summary>
    public Vector2 Direction(float along) => Vector2.Normalize(Ground.Flat(Axis.AtExtended(along + 1.5f) - Axis.AtExtended(along - 1.5f)));

    /// <summary>A place on or beside the surface, also a little beyond its ends; positive is to the right.</summary>
    public Vector3 Place(float along, float right)
    {
        var d = Direction(along);
        return Axis.AtExtended(along) + new Vector3(d.Y, 0, -d.X) * right + new Vector3(0, Section.Lift(along, right), 0);
    }

    /// <summary>
    /// A place on the carriageway as it is drawn: in two flat triangles from one station to the next, though the road itself
    /// is curved. Paint must follow them, or it sinks into the asphalt.
    /// </summary>
    public Vector3 OnAsphalt(float along, float right)
    {
        if (along <= 0 || along >= Length || right <= Kerb(-1) || right >= Kerb(1))
            return Place(along, right);
        var (lefts, rights) = _edges ??= Tuple.Create(Edge(Kerb(-1)), Edge(Kerb(1)));
        var i = Math.Min((int)(along / Stations[1]), Stations.Length - 2);
        float forwards = (along - Stations[i]) / Stations[1],
            across = Across(right);
        Vector3 near = lefts[i],
            far = rights[i + 1],
            corner = forwards > across ? lefts[i + 1] : rights[i];
        return forwards > across
            ? near + (corner - near) * forwards + (far - corner) * across
            : near + (corner - near) * across + (far - corner) * forwards;
    }

    /// <summary>
    /// How far along a line from one station to the next, 0 to 1, it crosses the edge between those two triangles. Where a bank
    /// begins or ends the asphalt is folded there, and paint without a corner on the fold sinks in.
    /// </summary>
    public float Fold(float rightAtFirst, float rightAtNext)
    {
        var (first, next) = (Across(rightAtFirst), Across(rightAtNext));
        return Math.Clamp(first / (1 + first - next), 0, 1);
    }

    /// <summary>Cuts a stretch at all stations, where the asphalt has its edges, and into pieces of at most some length.</summary>
    public IEnumerable<(float From, float To)> Pieces(float from, float to, float longest = float.MaxValue)
    {
        for (var next = from; from < to; from = next)
        {
            // A hair's breadth isn't worth a piece.
            var station = (int)MathF.Floor((from + .05f) / Stations[1]) + 1;
            next = station < Stations.Length && Stations[station] < to - .05f ? Stations[station] : to;
            var count = MathF.Ceiling((next - from) / longest);
            for (var i = 0; i < count; i++)
                yield return (float.Lerp(from, next, i / count), float.Lerp(from, next, (i + 1) / count));
        }
    }

    /// <summary>Away from the road on the ground: 1 to its right, -1 to its left.</summary>
    public Vector3 Outwards(float along, int side) => Ground.Right(Ground.Up(Direction(along))) * side;

    public List<Vector3> Edge(float right) => [.. Stations.Select(s => Place(s, right))];

    /// <summary>0 at the left kerb, 1 at the right one.</summary>
    private float Across(float right) => (right - Kerb(-1)) / (Kerb(1) - Kerb(-1));
}
