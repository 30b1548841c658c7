using Movaria.Game.Driving;

namespace Movaria.Game;

public static partial class Topics
{
    /// <summary>What the driver does with blinkers, belt, cruise control and wheel.</summary>
    public static class Controls
    {
        /// <summary>The side that was toggled, or None for both off; the car's lights say what is on now.</summary>
        public static readonly Topic<BlinkerState> SET_BLINKER_STATE = new("setBlinkerState");
        public static readonly Topic<bool> HAZARD_LIGHTS_TOGGLE = new("hazardLightsToggle");
        public static readonly Topic<bool> CRUISE_CONTROL_TOGGLE = new("cruiseControlToggle");
        public static readonly Topic SEATBELT_OFF_ENGINE_ON = new("seatbeltOffEngineOn");
        public static readonly Topic SEATBELT_ON_ENGINE_OFF = new("seatbeltEngineOff");
        public static readonly Topic<bool> LEFT_BOARD_BLINKER = new("leftBoardBlinker");
        public static readonly Topic<bool> RIGHT_BOARD_BLINKER = new("rightBoardBlinker");
        public static readonly Topic<float> WHEEL_ANGLE_CHANGED = new("wheelAngleChanged");
    }
}
