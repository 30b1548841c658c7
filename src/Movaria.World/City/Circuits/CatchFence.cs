using Movaria.City.Plan;

namespace Movaria.City.Circuits;

/// <summary>A concrete wall at the edge of a race track, and on top of it a fence that keeps wheels from the spectators.</summary>
internal static class CatchFence
{
    private const float Wall = 1,
        Thick = .35f,
        Fence = 3.4f;

    /// <param name="x">The inner face of the wall, to the right of the road's axis.</param>
    public static void Build(MeshBuilder solid, RoadShape road, (float From, float To) stretch, float x, int side)
    {
        float back = x + side * Thick;
        Vector3 P(float s, float right, float up) => road.Place(s, right) + new Vector3(0, up, 0);
        var (from, to) = side > 0 ? stretch : (stretch.To, stretch.From);
        solid.Quad("Concrete", P(to, x, -.6f), P(to, x, Wall), P(from, x, Wall), P(from, x, -.6f));
        solid.Quad("Concrete", P(from, x, Wall), P(to, x, Wall), P(to, back, Wall), P(from, back, Wall));
        solid.Quad("Concrete", P(from, back, -.6f), P(from, back, Wall), P(to, back, Wall), P(to, back, -.6f));
        solid.Tint = new Vector3(.35f);
        solid.Railing(P(from, x + side * .15f, Wall), P(to, x + side * .15f, Wall), Fence - Wall);
        solid.Tube("PaintedMetal", P(stretch.From, back, 0), P(stretch.From, back, Fence), .06f, .06f, 5, cap: false);
        solid.Tint = Vector3.One;
    }
}
