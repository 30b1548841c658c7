using Movaria.Game.Cameras.Rig;
using Movaria.Game.Driving;
using Movaria.Rendering;

namespace Movaria.Game.Cameras.Views;

/// <summary>Lifts a camera over the roof when a wall has pressed it against the car, and keeps the car in the picture.</summary>
public sealed class StayOutsideCar() : CarCameraExtension(CameraStage.Finalize)
{
    private const float Headroom = 0.75f,
        Near = 0.4f,
        Far = 2.2f;

    [Inject]
    private PhysicsModule _physics;

    /// <summary>Metres from a place in the world to the car's outline, seen from above.</summary>
    public static float Clearance(VehicleController car, Vector3 place)
    {
        var (size, at) = (car.Design.Size, car.Transform.ToLocal(place));
        return Vector2.Max(new(MathF.Abs(at.X) - size.Width / 2, MathF.Max(size.TailZ - at.Z, at.Z - size.NoseZ)), Vector2.Zero).Length();
    }

    protected internal override void Apply(ref CameraState state, float delta)
    {
        var size = Car.Design.Size;
        var at = Car.Transform.ToLocal(state.Position);
        float closeness = 1 - Math.Clamp((Clearance(Car, state.Position) - Near) / (Far - Near), 0, 1),
            lift = (size.Height + Headroom - at.Y) * Easing.Smooth(closeness);
        if (lift <= 0 || state.LookAt is not { } target)
            return;

        if (_physics.RayCast(state.Position, Vector3.UnitY, lift + 0.25f, Layers.Default | Layers.Roads, out var ceiling))
            lift = MathF.Max(0, ceiling.Distance - 0.25f);
        var before = CameraState.Towards(target - state.Position);
        state.Position += Vector3.UnitY * lift;
        var after = CameraState.Towards(target - state.Position);
        state.Orientation = Quaternion.Slerp(before, after, 0.6f) * Quaternion.Conjugate(before) * state.Orientation;
    }
}
