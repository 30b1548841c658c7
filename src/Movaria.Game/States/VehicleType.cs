namespace Movaria.Game.States;

/// <summary>The class of vehicle that a lesson or a map is played with.</summary>
public enum VehicleType
{
    Car,
    Van,
    Truck,
    Bus,
}
