namespace Movaria.Game;

public static partial class Topics
{
    /// <summary>A setting has changed.</summary>
    public static class Settings
    {
        /// <summary>They are in use from now on.</summary>
        public static readonly Topic<Options.Settings> APPLIED = new("settingsApplied");
        public static readonly Topic<int> UNITS = new("settingsUnits");
        public static readonly Topic WHEEL_SENSITIVITY = new("WheelSensitivity");
        public static readonly Topic<int> CONTROLLER_SCHEME = new("ControllerScheme");
        public static readonly Topic<int> SLIDER_PEDAL_CHANGED = new("settingsSliderPedalChanged");
    }
}
