using Movaria.Roads.Description;

namespace Movaria.City.Blocks;

/// <summary>Land enclosed by roads. The outline runs along the backs of the pavements.</summary>
/// <param name="OnBridge">Per outline edge: it belongs to a bridge.</param>
public sealed record Block(int Number, List<Vector2> Outline, List<bool> OnBridge, LandUse Use)
{
    /// <summary>The height of the streets around it, point by point, and their usual height.</summary>
    public required List<float> Heights { get; init; }
    public float Level { get; init; }

    /// <summary>Whether all streets around it lie at one height.</summary>
    public bool IsLevel => Heights.Max() - Heights.Min() < .05f;

    /// <summary>The ground between the streets leads smoothly from one to the other.</summary>
    public float HeightAt(Vector2 p)
    {
        var (heights, weights) = (0f, 0f);
        for (var i = 0; i < Outline.Count; i++)
        {
            var next = (i + 1) % Outline.Count;
            var edge = Outline[next] - Outline[i];
            var along = Math.Clamp(Vector2.Dot(p - Outline[i], edge) / MathF.Max(edge.LengthSquared(), 1e-6f), 0, 1);
            var near = Vector2.Distance(p, Outline[i] + edge * along) + .02f;
            // Long edges count for their whole length.
            var weight = (edge.Length() + .01f) / (near * near * near);
            (heights, weights) = (heights + weight * float.Lerp(Heights[i], Heights[next], along), weights + weight);
        }
        return heights / weights;
    }

    public Vector2 Centre { get; } = Polygon.Centre(Outline);
    public float Area { get; } = Polygon.Area(Outline);
    public (Vector2 Low, Vector2 High) Bounds { get; } = (Outline.Aggregate(Vector2.Min), Outline.Aggregate(Vector2.Max));
}
