/*
 * Visits the taxi panel in a free ride: the player gets out, a published message opens the panel,
 * and closing it comes before getting back in.
 */
using Movaria.Game;
using Movaria.Game.FreeRide;
using Movaria.Game.OnFoot;
using Movaria.Plays.Menus;

namespace Movaria.Plays.Characters;

internal sealed class TaxiVisit : ScreenVisit
{
    public override Opening Opening => new FreeRideOpening();

    public override async Task Walk(Player player, Func<string, Task> look)
    {
        var feet = player.Game.World.Find<FreeRideEnterExit>()!;
        feet.Press();
        await look("on-foot");
        player.Game.Get<Messenger>().Publish(Topics.UI.SHOW_TRAVEL_PANEL);
        await look("taxi");
        await player.Click("CloseService");
        // Ends the walk on foot that the first press began.
        feet.Press();
        await player.Wait(Tempo.Panel.Seconds);
    }
}
