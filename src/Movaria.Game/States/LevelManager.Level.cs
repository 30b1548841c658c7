namespace Movaria.Game.States;

// The running level and its car.
public sealed partial class LevelManager
{
    public bool SelectedCarIsBigVehicle() => GameStateConfiguration.VehicleType is VehicleType.Bus or VehicleType.Truck;
}
