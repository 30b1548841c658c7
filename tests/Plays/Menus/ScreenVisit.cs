using Movaria.Game.Startup;

namespace Movaria.Plays.Menus;

/// <summary>A way through some screens and back to where it began. The play "every-screen" finds it by being there.</summary>
internal abstract class ScreenVisit
{
    /// <summary>Where it begins; opened once for all sizes and languages.</summary>
    public virtual Opening Opening => new GarageOpening();

    /// <param name="look">Call it with a name on each screen: it waits for the screen to rest, checks its texts and takes a picture.</param>
    public abstract Task Walk(Player player, Func<string, Task> look);
}
