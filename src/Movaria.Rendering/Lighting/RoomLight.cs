namespace Movaria.Rendering.Lighting;

/// <summary>
/// Turns the scene into the inside of a box-shaped room: no sky, no haze, a fixed exposure. What the room itself
/// looks like lights everything in it; see <see cref="Renderer.CaptureRoom"/>.
/// </summary>
public sealed record RoomLight(Vector3 Low, Vector3 High)
{
    /// <summary>Where reflections are taken from; things to be shown should stand around it.</summary>
    public Vector3 Centre { get; init; } = (Low + High) / 2;

    /// <summary>A lamp that throws hard shadows: direction towards it, and its strength. Black, as by default, means none.</summary>
    public Vector3 KeyDirection { get; init; } = Vector3.Normalize(new Vector3(.25f, 1, .2f));
    public Vector3 KeyColour { get; init; }
}
