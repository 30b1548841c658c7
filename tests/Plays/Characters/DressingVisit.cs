/*
 * Opens the dressing room from the garage and hands three states of it to the look function: hair,
 * a shirt tried on, and emotes. The pauses of one panel's time let the screen finish its way in
 * and out.
 */
using Movaria.Game.Garage.Dressing;
using Movaria.Game.Menus;
using Movaria.Game.Startup;
using Movaria.Plays.Menus;

namespace Movaria.Plays.Characters;

internal sealed class DressingVisit : ScreenVisit
{
    public override Opening Opening => new GarageOpening();

    public override async Task Walk(Player player, Func<string, Task> look)
    {
        UIManager.Instance.OpenScreen<CustomizeCharacterScreen>();
        await player.Wait(Tempo.Panel.Seconds);
        await look("driver-hair");
        await player.Click("Top");
        await player.Click("Male_Top_Tee");
        await look("driver-top");
        await player.Click("Emotes");
        await look("driver-emotes");
        await player.Click("Back");
        await player.Wait(Tempo.Panel.Seconds);
    }
}
