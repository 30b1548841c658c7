using Movaria.Game.States;

namespace Movaria.Game.Cars;

/// <summary>What follows from a car's category.</summary>
public static class CarCategories
{
    public static readonly IReadOnlyList<CarCategory> InGarageOrder =
    [
        CarCategory.Hatchback,
        CarCategory.Sedan,
        CarCategory.Coupe,
        CarCategory.Suv,
        CarCategory.OffRoad,
        CarCategory.Supercar,
        CarCategory.Hypercar,
        CarCategory.VIP,
        CarCategory.Van,
        CarCategory.Truck,
        CarCategory.Bus,
    ];

    /// <summary>0 for the categories that stand outside the ladder.</summary>
    public static int Tier(this CarCategory category) =>
        category switch
        {
            CarCategory.Hatchback => 1,
            CarCategory.Sedan => 2,
            CarCategory.Coupe => 3,
            CarCategory.Suv => 4,
            CarCategory.Supercar => 5,
            CarCategory.Hypercar => 6,
            _ => 0,
        };

    /// <summary>The key of its name.</summary>
    public static string TextKey(this CarCategory category) => $"CATEGORY_{category.ToString().ToUpperInvariant()}";

    /// <summary>A car may be of any category: it has the default one.</summary>
    public static CarCategory ToCategory(this VehicleType type) =>
        type switch
        {
            VehicleType.Van => CarCategory.Van,
            VehicleType.Truck => CarCategory.Truck,
            VehicleType.Bus => CarCategory.Bus,
            _ => CarCategory.Default,
        };

    /// <summary>Whether a car of this category will do where another is asked for. The default one asks for any car, but no van, lorry or bus.</summary>
    public static bool Meets(this CarCategory category, CarCategory asked) =>
        asked == CarCategory.Default ? category.ToVehicleType() == VehicleType.Car : category == asked;

    public static VehicleType ToVehicleType(this CarCategory category) =>
        category switch
        {
            CarCategory.Van => VehicleType.Van,
            CarCategory.Truck => VehicleType.Truck,
            CarCategory.Bus => VehicleType.Bus,
            _ => VehicleType.Car,
        };
}
