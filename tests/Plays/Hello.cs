/*
 * Opens the start screen, clicks "Hello" and takes a picture before and after widening the display
 * to 2560 by 1080.
 */
using Movaria.Game.Startup;

namespace Movaria.Plays;

internal sealed class Hello : Play
{
    public override async Task Run(Player player)
    {
        await player.Open<StartOpening>();
        await player.Click("Hello");
        await player.Picture("start");
        player.Game.Get<Movaria.Engine.Window.Display>().Resize(2560, 1080);
        await player.Picture("wide");
    }
}
