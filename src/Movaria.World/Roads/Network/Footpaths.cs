using Movaria.Roads.Geometry;

namespace Movaria.Roads.Network;

/// <summary>The pavements and crossings that people walk on.</summary>
public sealed class Footpaths
{
    public List<FootLink> Links { get; } = [];
}

public sealed class FootNode(Vector3 position)
{
    public Vector3 Position { get; } = position;
    public List<FootLink> Links { get; } = [];
}

/// <summary>A stretch of pavement, or the way across a road when it has a crossing.</summary>
public sealed record FootLink(int Id, FootNode Start, FootNode End, Curve Curve, Crossing? Crossing)
{
    public FootNode Opposite(FootNode node) => node == Start ? End : Start;
}
