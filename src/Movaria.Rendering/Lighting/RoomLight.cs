namespace Movaria.Rendering.Lighting;

/// <summary>
/// Turns the scene into the inside of a box-shaped room: no sun, no sky, no haze, a fixed exposure. What the room itself
/// looks like lights everything in it; see <see cref="Renderer.CaptureRoom"/>.
/// </summary>
public sealed record RoomLight(Vector3 Low, Vector3 High)
{
    /// <summary>Where reflections are taken from; things to be shown should stand around it.</summary>
    public Vector3 Centre { get; init; } = (Low + High) / 2;

    /// <summary>Whether it looks the same in every start, so that its picture is worth keeping.</summary>
    public bool IsAlwaysTheSame { get; init; }
}
