/*
 * Starts a game from nothing and checks that the loading screen comes at once and is gone when the
 * garage stands.
 */
using Movaria.Game.Loading;
using Movaria.Game.Startup;
using Movaria.Game.States;

namespace Movaria.Plays.Loading;

/// <summary>From nothing, over the loading screen, into the garage.</summary>
internal sealed class FirstStart : Play
{
    public override async Task Run(Player player)
    {
        // Not awaited yet: the loading screen can only be seen while the opening is still running.
        var start = player.Open<StartOpening>();
        await player.Until("the loading screen is there at once", () => LoadingScreenController.IsShowing, atMost: 0.1f);
        await player.Wait(0.4f);
        await player.Picture("loading");
        await start;
        player.Check("the garage is the first state", GameStateManager.Instance.IsGarageState);
        player.Check("the loading screen is gone", !LoadingScreenController.IsShowing);
        await player.Wait(1);
        await player.Picture("garage");
    }
}
