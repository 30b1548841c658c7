namespace Movaria.Game;

public static partial class Topics
{
    /// <summary>Choices in the garage.</summary>
    public static partial class UI
    {
        public static readonly Topic<string> CAROUSEL_CAR_SELECTED = new("uiCarouselCarSelected");
        public static readonly Topic REFRESH_MISSIONS_UI = new("uiRefreshMissionsUI");
    }
}
