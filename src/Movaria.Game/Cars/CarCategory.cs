namespace Movaria.Game.Cars;

/// <summary>Where a car stands in the catalogue. Lessons and the configuration store these numbers.</summary>
public enum CarCategory
{
    Default,
    Hypercar,
    Supercar,
    Sedan,
    Suv,
    Hatchback,
    Coupe,
    OffRoad,
    VIP,
    Van,
    Truck,
    Bus,
}

public enum TractionType
{
    AWD,
    RWD,
    FWD,
}
