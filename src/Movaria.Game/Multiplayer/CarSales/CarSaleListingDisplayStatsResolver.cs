using Movaria.Game.Cars.Performance;

namespace Movaria.Game.Multiplayer.CarSales;

/// <summary>Works out the figures for an offer once, when the car is listed.</summary>
internal static class CarSaleListingDisplayStatsResolver
{
    /// <param name="drivetrain">Null for an unknown one.</param>
    public static CarSaleListingStatsSnapshot Resolve(CarRig rig, string? drivetrain)
    {
        var (power, torque, weight) = rig.Installed.Figures();
        return new(power, torque, weight, drivetrain ?? "");
    }
}
