/*
 * Shows the pause, its settings, the question before leaving and the parking hint for their
 * pictures, then returns to the road.
 */
using Movaria.Game;
using Movaria.Game.FreeRide;

namespace Movaria.Plays.Menus;

internal sealed class PauseVisit : ScreenVisit
{
    public override Opening Opening => new FreeRideOpening();

    public override async Task Walk(Player player, Func<string, Task> look)
    {
        await player.Press(Key.Escape);
        await look("pause");
        await player.Click("Settings");
        await look("pause-settings");
        await player.Click("SETTINGS_PICTURE");
        await look("pause-picture");
        await player.Click("Back");
        await player.Click("MainMenu");
        await look("pause-leave");
        // Declining keeps the ride and the pause, which "Resume" on the next line needs.
        await player.Click("PopupNo");
        await player.Click("Resume");
        // Publishing the topic brings up the hint without parking the car.
        player.Game.Get<Messenger>().Publish(Topics.UI.SHOW_PARKING_POPUP);
        await look("parking-hint");
        await player.Click("PopupYes");
        await player.Wait(Tempo.Panel.Seconds);
    }
}
