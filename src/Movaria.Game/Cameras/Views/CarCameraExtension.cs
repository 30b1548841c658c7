using Movaria.Game.Cameras.Rig;
using Movaria.Game.Driving;

namespace Movaria.Game.Cameras.Views;

/// <summary>An extension of a camera that hangs below a car.</summary>
public abstract class CarCameraExtension(CameraStage stage) : CameraExtension(stage)
{
    protected VehicleController Car => field.Alive ?? (field = Object.GetInParents<VehicleController>()!);

    protected ImpulseCalculator Impulse => field.Alive ?? (field = Object.GetInParents<ImpulseCalculator>()!);

    /// <summary>The jolt of the moment, -1 to 1 on each axis.</summary>
    protected Vector3 Jolt => Vector3.Clamp(2 * Impulse.Inertia, -Vector3.One, Vector3.One);
}
