using Movaria.Game.Cars.Performance;

namespace Movaria.Game.Multiplayer.CarSales;

/// <summary>Works out the figures for an offer once, when the car is listed.</summary>
internal static class CarSaleListingDisplayStatsResolver
{
    /// <param name="drivetrain">Null for an unknown one.</param>
    public static CarSaleListingStatsSnapshot Resolve(CarRig rig, PerformanceTable table, string? drivetrain)
    {
        var (power, torque, weight) = ValuesOf(rig, table);
        return new(Rounded(power), Rounded(torque), Rounded(weight), drivetrain ?? "");

        static int Rounded(UpgradableStat stat) => (int)MathF.Round(stat.CurrentValue);
    }

    public static UpgradeDisplayValues ValuesOf(CarRig rig, PerformanceTable table)
    {
        var shown = new PerformanceDisplayValuesHandler(new PerformanceUpgradeDisplayValues(table));
        shown.OnEngineChanged(rig.InstalledEngine);
        return shown.DisplayValues;
    }
}
