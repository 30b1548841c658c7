namespace Movaria.Game;

public static partial class Topics
{
    /// <summary>The car has reached a place that serves it.</summary>
    public static class PointsOfInterest
    {
        public static readonly Topic REPAIR_SHOP_REACHED = new("RepairShopReached");
        public static readonly Topic GAS_STATION_REACHED = new("GasStationReached");
        public static readonly Topic RECHARGING_STATION_REACHED = new("RechargingStationReached");
        public static readonly Topic CAR_WASH_REACHED = new("CarWashReached");
    }
}
