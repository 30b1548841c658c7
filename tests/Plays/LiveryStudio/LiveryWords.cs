using Movaria.Cars.Body;
using Movaria.Game.LiveryStudio.Editing;

namespace Movaria.Plays.LiveryStudio;

internal static class LiveryWords
{
    public static LiveryCreator Livery(this Player player) => player.Game.World.Find<LiveryCreator>()!;

    /// <summary>The pixel in which a place of the car's paint is seen.</summary>
    /// <param name="side">The side on which it is painted.</param>
    /// <param name="point">In metres: to the right, up and forward from the middle of the car's floor.</param>
    public static Vector2 OnCar(this Player player, LiveryView side, float x, float y, float z)
    {
        var surface = player.Livery().Surface;
        return surface.ToScreen(surface.PlaceOf(surface.OnSheet(side, new(x, y, z)))!.Value)!.Value;
    }
}
