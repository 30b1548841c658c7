using Movaria.Rendering;
using Movaria.Roads.Geometry;

namespace Movaria.Roads.Network;

/// <summary>One lane of a road, from junction to junction; <see cref="TurnLane"/> leads on across the junction.</summary>
public class Lane(int id, RoadSection? road, int index, Curve curve, float speedLimit)
{
    public int Id { get; } = id;

    /// <summary>Null inside a junction.</summary>
    public RoadSection? Road { get; } = road;

    /// <summary>0 is the lane at the kerb.</summary>
    public int Index { get; } = index;
    public Curve Curve { get; } = curve;
    public float Length { get; } = curve.Length;

    /// <summary>Metres per second.</summary>
    public float SpeedLimit { get; } = speedLimit;

    /// <summary>There the limit is only what the traffic keeps to.</summary>
    public bool HasNoLimit => Road is { Description.NoLimit: true };

    /// <summary>Whether trucks and buses use it.</summary>
    public bool IsWide => Road is { Kind.LaneWidth: > 3.2f };

    /// <summary>It is a narrow dirt track, or there is no way on but along one.</summary>
    public bool LeadsToTrack { get; internal set; }

    /// <summary>An exit lane: from here there is no way on along the main road.</summary>
    public bool LeadsOff { get; internal set; }
    public Lane? Left { get; internal set; }
    public Lane? Right { get; internal set; }

    /// <summary>The lane of the other direction, if only a line lies between the two.</summary>
    public Lane? Oncoming =>
        Left is null && Road is { IsOneWay: false, Kind.Median: 0 } road ? (road.Forward[^1] == this ? road.Backward : road.Forward)[^1] : null;
    public Junction? Start { get; internal set; }
    public Junction? End { get; internal set; }

    /// <summary>The number of the roundabout that this lane is part of.</summary>
    public int? Ring => Start?.Roundabout is { } ring && End?.Roundabout == ring ? ring : null;

    /// <summary>The ways on: turns at the end of a road's lane, the one exit lane of a turn.</summary>
    public List<Lane> Next { get; } = [];
    public List<Lane> Previous { get; } = [];

    /// <summary>Where a railway crosses.</summary>
    public float? RailwayAt { get; internal set; }

    /// <summary>Places along this lane where people may walk across.</summary>
    public List<CrossingPoint> Crossings { get; } = [];

    private readonly float[] _safeSpeeds = SafeSpeeds.Along(curve, speedLimit);

    /// <summary>The legal speed, eased down where a bend is near.</summary>
    public float SafeSpeedAt(float distance) => _safeSpeeds[Curve.SampleAt(distance)];

    /// <summary>How fast a car gets through the tightest bend.</summary>
    public float SlowestSpeed => field > 0 ? field : field = _safeSpeeds.Min();

    /// <summary>The place on this lane that lies beside one on another lane of its road, whichever way that runs.</summary>
    public float Abreast(Lane other, float along) => Curve.Abreast(other.Curve, along, IsAlong(other));

    /// <summary>Of two lanes side by side, one may have no way in or no way on.</summary>
    private bool IsAlong(Lane other) => other.Start == Start && Start is not null || other.End == End && End is not null;

    public override string ToString() => $"lane {Id} of {Road?.Description.Id}";
}

/// <summary>A road between two junctions with all its lanes.</summary>
public sealed class RoadSection(int number, Description.Road description, Description.RoadKind kind, Curve axis)
{
    public int Number { get; } = number;
    public Description.Road Description { get; } = description;
    public Description.RoadKind Kind { get; } = kind;

    /// <summary>Separates the two directions; on a one-way road it is the left edge.</summary>
    public Curve Axis { get; } = axis;
    public List<Lane> Forward { get; } = [];
    public List<Lane> Backward { get; } = [];
    public IEnumerable<Lane> Lanes => Forward.Concat(Backward);
    public bool IsOneWay => Backward.Count == 0;
    public float WidthRight => Kind.Median / 2 + Forward.Count * Kind.LaneWidth;
    public float WidthLeft => IsOneWay ? 0 : Kind.Median / 2 + Backward.Count * Kind.LaneWidth;

    /// <summary>From the axis to the kerbs or barriers.</summary>
    public float KerbRight => WidthRight + Kind.Margin;
    public float KerbLeft => IsOneWay ? MathF.Min(Kind.Margin, InnerShoulder) : WidthLeft + Kind.Margin;
    public const float InnerShoulder = 1;

    private const float BankFade = 45;

    /// <summary>How much a banked one-way road is raised at a place on or beside it. The inner kerb stays on the ground.</summary>
    /// <param name="right">Of the axis.</param>
    public float Lift(float along, float right)
    {
        if (Description.Bank is not [var start, var end, var degrees])
            return 0;
        var (from, to) = (start * Axis.Length, end * Axis.Length);
        var share = Easing.Smooth(0, BankFade, along - from) * Easing.Smooth(0, BankFade, to - along);
        if (share == 0)
            return 0;
        var middle = (from + to) / 2;
        var bendsLeft = Geometry.Ground.Turn(Axis.DirectionAt(middle - 20), Axis.DirectionAt(middle + 20)) > 0;
        // Its lanes ask while they are being made, so they can't be counted.
        var farEdge = (Description.Lanes ?? Kind.Lanes)[0] * Kind.LaneWidth + Kind.Margin;
        var outwards = bendsLeft ? right + KerbLeft : farEdge - right;
        return Math.Clamp(outwards, 0, KerbLeft + farEdge) * MathF.Tan(float.DegreesToRadians(degrees)) * share;
    }
}

/// <summary>Where a pedestrian crossing meets a lane.</summary>
public readonly record struct CrossingPoint(Crossing Crossing, float At);
