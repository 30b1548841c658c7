namespace Movaria.Game.Cars.Ownership;

/// <summary>What the garage's list can be narrowed to.</summary>
public enum CarFilterType
{
    All,
    Owned,
    Hatchback,
    Sedan,
    Suv,
    Coupe,
    Supercar,
    Hypercar,
    Special,
    VIP,
    Van,
    Truck,
    Bus,
    Custom,
    OffRoad,
}
