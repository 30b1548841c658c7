using Movaria.Game.Navigation;

namespace Movaria.Game;

public static partial class Topics
{
    /// <summary>What is marked on the maps.</summary>
    public static class Minimap
    {
        public static readonly Topic<NavigationElement> ELEMENT_ADDED = new("minimapElementAdded");
        public static readonly Topic<NavigationElement> ELEMENT_REMOVED = new("minimapElementRemoved");
    }
}
