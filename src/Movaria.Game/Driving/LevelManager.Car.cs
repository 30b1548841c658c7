using Movaria.Game.Driving;
using Movaria.Game.Driving.Controls;

namespace Movaria.Game.States;

// The running level's car.
public sealed partial class LevelManager
{
    /// <summary>Knows the car of the running level; each level gets a new one.</summary>
    public VehicleControllerManager VehicleControllerManager { get; private set; } = new();

    /// <summary>The player's car, and the one way to it. None between two cars.</summary>
    public VehicleController? PlayerCar => VehicleControllerManager.VehicleControllerInstance.Alive;

    /// <summary>Who drives it for him, by keys, gamepad and the controls on the screen. None in the garage.</summary>
    public PlayerDriver? Driver
    {
        get => field.Alive;
        private set;
    }

    /// <summary>The player's character while he is out of the car.</summary>
    public SceneObject? Walker
    {
        get => field.Alive;
        set;
    }

    /// <summary>Where the player is: on foot, or else in the car.</summary>
    public Transform? PlayerTransform => (Walker.Alive ?? PlayerCar.Alive?.Object)?.Transform;

    public bool CarLoaded => PlayerCar.IsAlive;

    public Vector3 CarPosition => PlayerCar.Alive?.Transform.Position ?? Vector3.Zero;

    public Quaternion CarRotation => PlayerCar.Alive?.Transform.Rotation ?? Quaternion.Identity;

    public Vector3 CarForward => PlayerCar.Alive?.Transform.Forward ?? Vector3.UnitZ;

    /// <summary>Call it before the level's car comes: the new <see cref="VehicleControllerManager"/> must be there to hear of it.</summary>
    public void ExpectCar()
    {
        VehicleControllerManager.Discard();
        VehicleControllerManager = new();
    }
}
