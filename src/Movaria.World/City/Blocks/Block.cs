using Movaria.Roads.Description;

namespace Movaria.City.Blocks;

/// <summary>Land enclosed by roads. The outline runs along the backs of the pavements.</summary>
/// <param name="OnBridge">Per outline edge: it belongs to a bridge.</param>
public sealed record Block(int Number, List<Vector2> Outline, List<bool> OnBridge, LandUse Use)
{
    /// <summary>The height of the streets around it.</summary>
    public float Level { get; init; }
    public Vector2 Centre { get; } = Polygon.Centre(Outline);
    public float Area { get; } = Polygon.Area(Outline);
    public (Vector2 Low, Vector2 High) Bounds { get; } = (Outline.Aggregate(Vector2.Min), Outline.Aggregate(Vector2.Max));
}
