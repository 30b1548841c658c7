/*
 * Walks through the livery tab for pictures: a number chosen and placed, then text, settings and
 * help. The placing is cancelled before the text is opened, and the walk ends outside the screen.
 */
using Movaria.Cars.Body;
using Movaria.Game.Looks.Customize;
using Movaria.Game.Menus;
using Movaria.Plays.Looks;
using Movaria.Plays.Menus;

namespace Movaria.Plays.LiveryStudio;

internal sealed class LiveryVisit : ScreenVisit
{
    public override Opening Opening => new CustomizeOpening();

    public override async Task Walk(Player player, Func<string, Task> look)
    {
        UIManager.Instance.OpenScreen<CustomizeScreen>();
        await player.Click("LiveryTab");
        await player.Until("the car's paint is known", () => player.Livery().Surface.IsReady);
        await player.Click("LIVERY_NUMBERS");
        await player.Click("Number_7");
        await look("livery-decals");
        // The place is 1 m right and 0.7 m up from the middle of the floor, turned into a pixel
        // through the paint surface, hence the wait for it above.
        await player.Click(player.OnCar(LiveryView.Right, 1, 0.7f, 0));
        await look("livery-placing");
        await player.Click("LayerCancel");
        await player.Click("LIVERY_TEXT");
        await look("livery-text");
        await player.Click("LIVERY_SETTINGS");
        await look("livery-settings");
        await player.Click("LiveryHelp");
        await look("livery-help");
        await player.Click("LiveryHelpClose");
        await player.Click("Back");
        await player.Wait(Tempo.Panel.Seconds);
    }
}
