/*
 * Corrects the finished camera state in two steps: back along the line of sight until the camera
 * is clear of the car's body, then up or down into the allowed heights. The push is kept between
 * frames and eased, so the camera doesn't jerk when the ray starts or stops hitting.
 */
using Movaria.Game.Core;

namespace Movaria.Game.Cameras.Rig;

/// <summary>While the player may pan: keeps the camera off the car's body, off the floor and below the ceiling.</summary>
public sealed class CamrigCameraCollisionPush() : CameraExtension(CameraStage.Finalize)
{
    public const float DefaultMinWorldY = 0.3f,
        DefaultMaxWorldY = 2.5f,
        DefaultRayOriginPullback = 2;

    private const float SurfaceOffset = 0.2f,
        PushSpeed = 8,
        RelaxSpeed = 4;

    [Inject]
    private CameraData _data;

    [Inject]
    private PhysicsModule _physics;
    private float _minWorldY = DefaultMinWorldY,
        _maxWorldY = DefaultMaxWorldY,
        _rayOriginPullback = DefaultRayOriginPullback,
        _push;

    public void SetLimits(float minWorldY, float maxWorldY, float rayOriginPullback) =>
        (_minWorldY, _maxWorldY, _rayOriginPullback) = (minWorldY, maxWorldY, rayOriginPullback);

    protected internal override void Apply(ref CameraState state, float delta)
    {
        // The distance is divided by below, so a camera sitting on its target is left alone.
        if (!_data.CanPan || state.LookAt is not { } target || Vector3.Distance(target, state.Position) is not (> 0.001f and var distance))
            return;

        var direction = (target - state.Position) / distance;
        // The ray starts behind the camera, to meet the body from outside even when the camera is
        // already in it. With a pullback of 2, a hit at 1.5 means 0.5 m too deep, and 0.7 m is
        // wanted.
        var origin = state.Position - direction * _rayOriginPullback;
        float wanted = _physics.RayCast(origin, direction, distance + _rayOriginPullback, Layers.Vehicle, out var hit)
            ? MathF.Max(0, SurfaceOffset - (hit.Distance - _rayOriginPullback))
            : 0;
        _push = float.Lerp(_push, wanted, Lag.Share(delta, 1 / (wanted > _push ? PushSpeed : RelaxSpeed)));
        state.Position -= direction * _push;

        // The target is lifted by the same amount, which keeps the viewing direction.
        var lift = Vector3.UnitY * (Math.Clamp(state.Position.Y, _minWorldY, _maxWorldY) - state.Position.Y);
        (state.Position, state.LookAt) = (state.Position + lift, target + lift);
    }
}
