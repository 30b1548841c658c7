using Movaria.Game.Tutorial.Panels;

namespace Movaria.Game;

public static partial class Topics
{
    /// <summary>How far the first drive has come.</summary>
    public static class Tutorial
    {
        public static readonly Topic TUTORIAL_TRAFFIC_LIGHTS = new("tutorialTrafficLights");
        public static readonly Topic TUTORIAL_PARKING_COMPLETED = new("tutorialParkingCompleted");
        public static readonly Topic TUTORIAL_COMPLETED = new("tutorialCompleted");
    }

    public static partial class UI
    {
        public static readonly Topic<FirstTimeTutorialPopups> SHOW_TUTORIAL_PANEL = new("showTutorialPanel");
    }
}
