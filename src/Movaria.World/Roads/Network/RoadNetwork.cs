using Movaria.Roads.Description;
using Movaria.Roads.Geometry;

namespace Movaria.Roads.Network;

/// <summary>The streets as traffic sees them. Never changes once built, so any thread may read it.</summary>
public sealed class RoadNetwork
{
    public required MapDescription Description { get; init; }
    public required Relief Relief { get; init; }
    public required IReadOnlyList<RoadSection> Roads { get; init; }
    public required IReadOnlyList<Junction> Junctions { get; init; }

    /// <summary>All lanes and turns; a lane's id is its index here.</summary>
    public required IReadOnlyList<Lane> Lanes { get; init; }
    public required IReadOnlyList<Crossing> Crossings { get; init; }
    public required IReadOnlyList<RailLine> Railways { get; init; }
    public required IReadOnlyList<TramLine> Trams { get; init; }
    public required Footpaths Footpaths { get; init; }
    public required LaneIndex Index { get; init; }
}
