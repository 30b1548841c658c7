namespace Movaria.Game;

public static partial class Topics
{
    /// <summary>Choices made before a drive.</summary>
    public static class SelectionScreen
    {
        public static readonly Topic<string> MAP_CHANGED = new("selectionMapChanged");
        public static readonly Topic<int> LAPS_CHANGED = new("selectionLapsChanged");
    }
}
