/*
 * Turns jolts and smoothed sideways acceleration into an offset of a few centimetres, which is
 * eased from picture to picture and dropped on a jump.
 */
using Movaria.Game.Cameras.Rig;
using Movaria.Game.Core;

namespace Movaria.Game.Cameras.Views;

/// <summary>Sways the driver's head against jolts, and leans it to the outside of a bend.</summary>
public sealed class InteriorCameraTarget() : CarCameraExtension(CameraStage.Body)
{
    private const float LerpTime = 0.25f,
        Gravity = 9.81f;

    private static readonly Vector3 MaxOffset = new(0.035f, 0.03f, 0.06f);

    private Vector3 _currentOffset;

    protected internal override void Jump() => _currentOffset = default;

    protected internal override void Apply(ref CameraState state, float delta)
    {
        // Half a g sideways, without a jolt, gives 0.5 and so 17.5 mm.
        var push = Vector3.Clamp(Jolt + Vector3.UnitX * (Impulse.Acceleration.X / Gravity), -Vector3.One, Vector3.One);
        _currentOffset = Vector3.Lerp(_currentOffset, push * MaxOffset, Lag.Share(delta, LerpTime));
        // Acceleration points into the bend, hence the minus.
        state.Shift(-_currentOffset);
    }
}
