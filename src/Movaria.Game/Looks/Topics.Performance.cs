/*
 * Declares the topics about a car's engine and performance tuning. Only TUNING_PART_INCREASE
 * carries a value, an int; the others are bare signals without a payload.
 */
namespace Movaria.Game;

public static partial class Topics
{
    /// <summary>Changing what a car can do.</summary>
    public static class Performance
    {
        public static readonly Topic<int> TUNING_PART_INCREASE = new("performanceTuningPartIncrease");
        public static readonly Topic ENGINE_FOOTER_REFRESH = new("performanceEngineFooterRefresh");
        public static readonly Topic CAR_SPAWNED_PERFORMANCE_MANGER = new("performanceSpawned");
        public static readonly Topic ENGINE_REFRESHED = new("performanceEngineRefreshed");
    }
}
