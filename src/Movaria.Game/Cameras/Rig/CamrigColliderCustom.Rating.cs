using Movaria.Engine.Window;

namespace Movaria.Game.Cameras.Rig;

// What the view is worth, for a scene that chooses among several cameras. While driving the player chooses, and nobody asks.
public sealed partial class CamrigColliderCustom
{
    private const float WorthWhenObscured = 0.2f,
        WorthWhenDisplaced = 0.8f,
        BoostOfBestDistance = 0.2f;

    [Inject]
    private Display _display;

    /// <summary>Metres from which the target looks best; 0 if it doesn't matter.</summary>
    public float OptimalTargetDistance { get; init; }

    /// <summary>The target is outside the picture, or something stands before it.</summary>
    public bool IsTargetObscured => Camera.State is { LookAt: { } target } state && (IsOffScreen(state, target) || !IsInView(target, state.Position));

    /// <summary>1 for a free view, up to 1.2 from the best distance.</summary>
    public float ShotQuality =>
        (IsTargetObscured ? WorthWhenObscured : 1)
        * (Displacement > PrecisionSlush ? WorthWhenDisplaced : 1)
        * (1 + (Camera.State is { LookAt: { } target } state ? BoostAt(Vector3.Distance(target, state.Position)) : 0));

    private float BoostAt(float distance)
    {
        float best = OptimalTargetDistance;
        return best <= 0 || distance < best / 2 || distance >= 4 * best ? 0
            : distance <= best ? BoostOfBestDistance * (distance - best / 2) / (best / 2)
            : BoostOfBestDistance * (1 - (distance - best) / (3 * best));
    }

    private bool IsOffScreen(in CameraState state, Vector3 target)
    {
        var seen = Vector3.Transform(target - state.Position, Quaternion.Conjugate(state.Orientation));
        float half = seen.Z * MathF.Tan(float.DegreesToRadians(state.FieldOfView / 2)),
            aspect = _display.Size.Width / (float)Math.Max(1, _display.Size.Height);
        return seen.Z <= 0 || MathF.Abs(seen.Y) > half || MathF.Abs(seen.X) > half * aspect;
    }
}
