using Movaria.Cars.Body;
using Movaria.Game.LiveryStudio.Editing;

namespace Movaria.Plays.LiveryStudio;

internal static class LiveryWords
{
    public static LiveryCreator Livery(this Player player) => player.Game.World.Find<LiveryCreator>()!;

    public static int LayerCount(this Player player) => player.Livery().Layers.GetLayerCount();

    public static async Task OpenLiveryStudio(this Player player)
    {
        await player.Click("LiveryTab");
        await player.Until("the car's paint is known", () => player.Livery().Surface.IsReady);
    }

    public static async Task DragHandle(this Player player, string handle, Vector2 by)
    {
        var from = player.PlaceIn(player.Find(handle)!);
        await player.Drag(from, from + by, 0.6f);
    }

    /// <summary>Presses each key in turn until it leads no further or to the control of that name.</summary>
    public static async Task StepTo(this Player player, string name, params Enum[] keys)
    {
        var focus = player.Game.Get<UiRoot>().Focus;
        for (int round = 0; round < 3; round++)
        {
            foreach (var key in keys)
            {
                for (Element? before = null; focus.Current != before && focus.Current?.Name != name; )
                {
                    before = focus.Current;
                    await (key is Key onKeyboard ? player.Press(onKeyboard) : player.Press((PadButton)key));
                }
            }
        }

        if (focus.Current?.Name != name)
            throw new PlayException($"keys don't lead to \"{name}\", but to \"{focus.Current?.Name}\"");
    }

    public static async Task Show(this Player player, string picture)
    {
        await player.Wait(0.6f);
        await player.Picture(picture);
    }

    /// <summary>The pixel in which a place of the car's paint is seen.</summary>
    /// <param name="side">The side on which it is painted.</param>
    /// <param name="point">In metres: to the right, up and forward from the middle of the car's floor.</param>
    public static Vector2 OnCar(this Player player, LiveryView side, float x, float y, float z)
    {
        var surface = player.Livery().Surface;
        return surface.ToScreen(surface.PlaceOf(surface.OnSheet(side, new(x, y, z)))!.Value)!.Value;
    }
}
