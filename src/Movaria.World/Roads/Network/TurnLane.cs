using Movaria.Roads.Geometry;

namespace Movaria.Roads.Network;

public enum TurnDirection
{
    Straight,
    Left,
    Right,
    Back,
}

public enum Indicator
{
    Off,
    Left,
    Right,
    Hazard,
}

/// <summary>The path across a junction from one lane to another.</summary>
public sealed class TurnLane(
    int id,
    Junction junction,
    Arm fromArm,
    Lane from,
    Arm toArm,
    Lane to,
    TurnDirection direction,
    Curve curve,
    float speedLimit
) : Lane(id, null, from.Index, curve, speedLimit)
{
    public Junction Junction { get; } = junction;
    public Arm FromArm { get; } = fromArm;
    public Arm ToArm { get; } = toArm;
    public Lane From { get; } = from;
    public Lane To { get; } = to;
    public TurnDirection Direction { get; } = direction;

    /// <summary>Whether trucks and buses get round it, and on along the road behind it.</summary>
    public bool IsRoomy { get; } = to.IsWide && (curve.TightestRadius > 10 || junction.Roundabout is not null);

    /// <summary>Position in <see cref="Junction.Turns"/>, also the bit in the masks of signal phases.</summary>
    public int Number { get; internal set; }

    /// <summary>What a driver must show; following the main flow or a ring needs no signal.</summary>
    public Indicator Indicator { get; internal set; }
    public List<Conflict> Conflicts { get; } = [];

    /// <summary>Nothing can get in the way here, so nobody has to ask before driving on.</summary>
    public bool IsFree { get; internal set; }

    /// <summary>Turns that start in the same lane, and how long the paths stay within a car's width.</summary>
    public List<(TurnLane Turn, float SharedLength)> Siblings { get; } = [];

    private Conflict?[] _conflictByTurn = [];

    public Conflict? ConflictWith(TurnLane other) => _conflictByTurn[other.Number];

    public override string ToString() => $"turn {Id} from {From.Road!.Description.Id} {Direction} to {To.Road!.Description.Id}";

    internal void IndexConflicts()
    {
        _conflictByTurn = new Conflict?[Junction.Turns.Count];
        foreach (var conflict in Conflicts)
            _conflictByTurn[conflict.Other.Number] = conflict;
    }
}

/// <summary>The stretch where two turns touch. Distances run along each turn.</summary>
public sealed record Conflict(TurnLane Other, float Start, float End, float OtherStart, float OtherEnd, bool Merges, bool MustYield);
