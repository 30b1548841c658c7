using Movaria.Game.Cars.Performance;

namespace Movaria.Game.Multiplayer.CarSales;

/// <summary>Works out the figures for an offer once, when the car is listed.</summary>
internal static class CarSaleListingDisplayStatsResolver
{
    /// <param name="drivetrain">Empty for an unknown one.</param>
    public static CarSaleListingStatsSnapshot Resolve(CarRig rig, PerformanceTable table, string? drivetrain)
    {
        var shown = new PerformanceDisplayValuesHandler(new PerformanceUpgradeDisplayValues(table));
        shown.OnEngineChanged(rig.InstalledEngine);
        var (power, torque, weight) = shown.DisplayValues;
        return new(power.Shown, torque.Shown, weight.Shown, drivetrain ?? "");
    }
}
