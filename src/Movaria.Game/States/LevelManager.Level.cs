using Movaria.Game.Driving;

namespace Movaria.Game.States;

// The running level and its car.
public sealed partial class LevelManager
{
    /// <summary>Knows the car of the running level; each level gets a new one.</summary>
    public VehicleControllerManager VehicleControllerManager { get; private set; } = new();

    public bool SelectedCarIsBigVehicle() => GameStateConfiguration.VehicleType is VehicleType.Bus or VehicleType.Truck;
}
