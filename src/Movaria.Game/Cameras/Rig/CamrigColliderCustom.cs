using Movaria.Game.Core;

namespace Movaria.Game.Cameras.Rig;

/// <summary>
/// Pulls a camera in front of whatever stands between it and the point it looks at: at once, and back slowly. Add it
/// after all that moves the camera.
/// </summary>
public sealed class CamrigColliderCustom() : CameraExtension(CameraStage.Finalize)
{
    private const float PrecisionSlush = 0.001f;

    // Damping is the time after which a hundredth of the way is left.
    private const float TimeConstantsPerDamping = 4.60517f;

    [Inject]
    private PhysicsModule _physics;
    private float _heldFor;

    public Layers CollideAgainst { get; init; } = Layers.Default | Layers.Roads;

    public float MinimumDistanceFromTarget { get; init; } = 0.1f;

    public float CameraRadius { get; init; } = 0.3f;

    /// <summary>Seconds that the camera stays near after an obstacle, so that a row of pillars doesn't pump it.</summary>
    public float SmoothingTime { get; init; } = 0.25f;

    public float Damping { get; init; } = 0.5f;

    /// <summary>Metres by which the camera is pulled forward now.</summary>
    public float Displacement { get; private set; }

    protected internal override void Jump() => Displacement = 0;

    protected internal override void Apply(ref CameraState state, float delta)
    {
        if (state.LookAt is not { } target)
            return;

        float distance = Vector3.Distance(state.Position, target),
            room = distance - MinimumDistanceFromTarget;
        if (room <= 0)
            return;

        var outwards = (state.Position - target) / distance;
        var start = target + outwards * MinimumDistanceFromTarget;
        float needed = _physics.SphereCast(start, CameraRadius, outwards, room, CollideAgainst, out var hit)
            ? room - hit.Distance + PrecisionSlush
            : 0;

        _heldFor = needed >= Displacement ? 0 : _heldFor + delta;
        float released = _heldFor > SmoothingTime ? Lag.Share(delta, Damping / TimeConstantsPerDamping) : 0;
        Displacement = MathF.Min(room, MathF.Max(needed, float.Lerp(Displacement, needed, released)));
        state.Position -= outwards * Displacement;
    }
}
