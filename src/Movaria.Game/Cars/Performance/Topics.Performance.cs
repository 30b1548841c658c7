using Movaria.Game.Cars.Performance;

namespace Movaria.Game;

public static partial class Topics
{
    /// <summary>Changing what a car can do.</summary>
    public static class Performance
    {
        /// <summary>A tier of a part has been bought, with the engine that is in the car.</summary>
        public static readonly Topic<(CarPart Part, CarEngine Engine)> TUNING_PART_INCREASE = new("performanceTuningPartIncrease");

        /// <summary>A part is to be shown; null for a car without any.</summary>
        public static readonly Topic<CarPart?> TUNING_PART_SELECTED = new("performanceTuningPartPressed");

        /// <summary>The engines are to be shown.</summary>
        public static readonly Topic<IReadOnlyList<CarSetup>> SWAP_ENGINE_SELECTED = new("performanceswapEnginePressed");

        public static readonly Topic<CarEngine> ENGINE_EQUIPPED = new("performanceEngineEquipped");
        public static readonly Topic ENGINE_FOOTER_REFRESH = new("performanceEngineFooterRefresh");

        /// <summary>The car on the stand has been made anew, in another body kit.</summary>
        public static readonly Topic ENGINE_REFRESHED = new("performanceEngineRefreshed");
        public static readonly Topic CAR_SPAWNED_PERFORMANCE_MANGER = new("performanceSpawned");
    }

    public static partial class Customization
    {
        /// <summary>A car comes with all parts of its engine; with its id.</summary>
        public static readonly Topic<string> UPGRADE_CAR_TO_MAX = new("customizationupgradeCarToMax");
    }
}
