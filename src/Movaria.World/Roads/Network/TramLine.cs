using Movaria.Roads.Geometry;

namespace Movaria.Roads.Network;

/// <summary>A tram's round: lanes and turns in their order, and the whole way as one curve.</summary>
public sealed record TramLine(IReadOnlyList<Lane> Lanes, Curve Track, IReadOnlyList<LanePoint> Stops);
