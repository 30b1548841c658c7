using Movaria.Roads.Description;

namespace Movaria.Roads.Network;

public sealed class Junction(int id, RoadNode node, Vector3 centre)
{
    public int Id { get; } = id;
    public RoadNode Node { get; } = node;
    public Vector3 Centre { get; } = centre;
    public List<Arm> Arms { get; } = [];
    public List<TurnLane> Turns { get; } = [];

    /// <summary>The phases in their order; empty without lights.</summary>
    public List<SignalPhase> Phases { get; } = [];
    public bool HasLights => Phases.Count > 0;

    /// <summary>Set for the junctions that make up one roundabout; they share a number.</summary>
    public int? Roundabout { get; internal set; }
}

/// <summary>One road's end at a junction.</summary>
public sealed class Arm(RoadSection road, bool leaves, Vector3 outward)
{
    public RoadSection Road { get; } = road;

    /// <summary>True when the road's description starts at this junction.</summary>
    public bool Leaves { get; } = leaves;

    /// <summary>Heading away from the junction.</summary>
    public Vector3 Outward { get; } = outward;
    public List<Lane> Incoming => Leaves ? Road.Backward : Road.Forward;
    public List<Lane> Outgoing => Leaves ? Road.Forward : Road.Backward;
    public Regulation Regulation { get; internal set; }
    public Crossing? Crossing { get; internal set; }
}

/// <summary>What the signs at the end of a road ask for.</summary>
public enum Regulation
{
    Free,
    RightOfWay,
    GiveWayToRight,
    Yield,
    Stop,
    Lights,
}

/// <summary>The set of turns that have green together, as bits of <see cref="TurnLane.Number"/>.</summary>
public sealed record SignalPhase(ulong Green, float Seconds);

/// <summary>A place where people walk across a road, from one kerb to the other.</summary>
/// <param name="At">Distance along the road's axis.</param>
/// <param name="Junction">Set when the crossing belongs to a junction, before its stop lines.</param>
public sealed record Crossing(int Id, RoadSection Road, float At, Vector3 Left, Vector3 Right, Junction? Junction, Arm? Arm)
{
    public float Length { get; } = Vector3.Distance(Left, Right);
}
