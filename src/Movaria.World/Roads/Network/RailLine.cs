using Movaria.Roads.Geometry;

namespace Movaria.Roads.Network;

/// <summary>A railway track and the streets it crosses on the level.</summary>
public sealed record RailLine(Curve Track, IReadOnlyList<RailCrossing> Crossings);

/// <param name="At">Distance along the road's axis.</param>
/// <param name="Heading">Of the track.</param>
public sealed record RailCrossing(RoadSection Road, float At, Vector3 Position, Vector3 Heading);
