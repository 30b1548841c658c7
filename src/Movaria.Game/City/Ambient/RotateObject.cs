/*
 * Each late frame turns the local rotation a little further, by Speed times the frame's time.
 */
namespace Movaria.Game.City.Ambient;

/// <summary>Turns its object about one of its own axes.</summary>
public sealed class RotateObject : Component
{
    /// <summary>
    /// Indexed by the value of AxisToRotate, so both must keep the same order: Left is 2 and gives
    /// -UnitX.
    /// </summary>
    private static readonly Vector3[] VectorAxes = [Vector3.UnitZ, Vector3.UnitY, -Vector3.UnitX];

    public enum AxisToRotate
    {
        Forward,
        Up,
        Left,
    }

    public AxisToRotate Axis { get; init; }

    /// <summary>Degrees a second.</summary>
    public float Speed { get; init; } = 100;

    /// <summary>
    /// The new turn is the right-hand factor, which keeps the axis local; normalizing stops
    /// rounding errors from piling up.
    /// </summary>
    protected override void OnLateFrame() =>
        Transform.LocalRotation = Quaternion.Normalize(
            Transform.LocalRotation * Quaternion.CreateFromAxisAngle(VectorAxes[(int)Axis], float.DegreesToRadians(Speed * Time.Delta))
        );
}
