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
        return new(Round(power), Round(torque), Round(weight), drivetrain ?? "");
    }

    private static int Round(in UpgradableStat stat) => (int)MathF.Round(stat.CurrentValue);
}
