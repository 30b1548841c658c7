using Movaria.Game.Parking;

namespace Movaria.Game;

public static partial class Topics
{
    public static partial class Car
    {
        /// <summary>A new car's parking sensors are ready.</summary>
        public static readonly Topic<ParkingSensorsSystem> PARKING_SENSORS_INITIALIZED = new("carParkingSensorsInitialized");
    }
}
