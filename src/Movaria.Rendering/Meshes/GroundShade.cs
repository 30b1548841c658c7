namespace Movaria.Rendering.Meshes;

/// <summary>How a car or a person keeps the light from the ground at its own height 0: under all of it, and most at each tyre.</summary>
/// <param name="HalfTrack">From the middle out to a tyre; 0 for people.</param>
/// <param name="Front">Where the first and the last axle are, ahead of the origin.</param>
public sealed record GroundShade(float HalfTrack, float Front, float Rear)
{
    public static GroundShade Person { get; } = new(0, 0, 0);

    public static GroundShade Under(IReadOnlyCollection<Vector3> wheels) =>
        wheels.Count == 0 ? Person : new(wheels.Max(p => MathF.Abs(p.X)), wheels.Max(p => p.Z), wheels.Min(p => p.Z));
}
