using Movaria.Roads.Description;
using Movaria.Roads.Network;

namespace Movaria.Roads.Building;

/// <summary>A junction while the network is being built; a roundabout becomes several of them.</summary>
internal sealed class DraftNode(RoadNode description, Vector3 position)
{
    public RoadNode Description { get; } = description;
    public Vector3 Position { get; } = position;
    public int? Roundabout { get; init; }
    public List<DraftEnd> Ends { get; } = [];
}

internal sealed class DraftRoad(Road description, RoadKind kind, Vector3[] via)
{
    public Road Description { get; } = description;
    public RoadKind Kind { get; } = kind;
    public Vector3[] Via { get; } = via;
    public bool IsRing { get; init; }
    public required DraftEnd Start { get; init; }
    public required DraftEnd End { get; init; }
    public int ForwardLanes => (Description.Lanes ?? Kind.Lanes)[0];
    public int BackwardLanes => (Description.Lanes ?? Kind.Lanes)[1];
    public bool IsOneWay => BackwardLanes == 0;
    public float WidthRight => Kind.Median / 2 + ForwardLanes * Kind.LaneWidth;
    public float KerbRight => WidthRight + Kind.Margin;
    public float KerbLeft =>
        IsOneWay ? MathF.Min(Kind.Margin, RoadSection.InnerShoulder) : Kind.Median / 2 + BackwardLanes * Kind.LaneWidth + Kind.Margin;
}

/// <summary>One end of a road, seen from its junction.</summary>
internal sealed class DraftEnd(bool leaves)
{
    public DraftNode Node { get; private set; } = null!;
    public DraftRoad Road { get; set; } = null!;
    public bool Leaves { get; } = leaves;

    /// <summary>Heading along the road's own direction; null leaves it to the road's shape.</summary>
    public Vector3? Heading { get; set; }

    /// <summary>Sideways shift of the axis, so that parallel roads of a fork lie side by side.</summary>
    public float Shift { get; set; }
    public float Setback { get; set; }

    /// <summary>Where the road goes from here: its next point.</summary>
    public Vector3 Towards =>
        Leaves
            ? Road.Via.Length > 0
                ? Road.Via[0]
                : Road.End.Node.Position
            : Road.Via.Length > 0
                ? Road.Via[^1]
                : Road.Start.Node.Position;

    public Vector3 Outward => Heading is { } heading ? (Leaves ? heading : -heading) : Vector3.Normalize(Towards - Node.Position);

    /// <summary>From the axis to the kerbs, looking away from the junction.</summary>
    public float LeftWidth => Leaves ? Road.KerbLeft : Road.KerbRight;
    public float RightWidth => Leaves ? Road.KerbRight : Road.KerbLeft;

    public void Attach(DraftNode node)
    {
        Node?.Ends.Remove(this);
        Node = node;
        node.Ends.Add(this);
    }
}
