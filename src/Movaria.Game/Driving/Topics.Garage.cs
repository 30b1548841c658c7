using Movaria.Game.States;

namespace Movaria.Game;

public static partial class Topics
{
    /// <summary>The car on the stand.</summary>
    public static class Garage
    {
        public static readonly Topic<VehicleType> ADJUST_POSITION_FOR_VEHICLE_TYPE = new("garageAdjustPositionForVehicleType");
        public static readonly Topic<string> CAR_BOUGHT = new("garageCarBought");

        /// <summary>One of the player's cars has a part that it never had before, however that was paid; with the part's id.</summary>
        public static readonly Topic<string> CAR_PART_ADDED = new("garageCarPartAdded");

        /// <summary>The player owns one more emote; with its id.</summary>
        public static readonly Topic<string> EMOTE_BOUGHT = new("garageEmoteBought");
        public static readonly Topic<SceneObject> CAR_SPAWNED = new("garageCarSpawned");
        public static readonly Topic VEHICLE_CONFIGURED = new("garageVehicleConfigured");
    }
}
