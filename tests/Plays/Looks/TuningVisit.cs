/*
 * Walks from the engines through a part and the suspension to the balance page and hands each view
 * to look.
 */
using Movaria.Game.Looks.Customize;
using Movaria.Game.Menus;
using Movaria.Plays.Menus;

namespace Movaria.Plays.Looks;

internal sealed class TuningVisit : ScreenVisit
{
    public override Opening Opening => new CustomizeOpening();

    public override async Task Walk(Player player, Func<string, Task> look)
    {
        UIManager.Instance.OpenScreen<CustomizeScreen>();
        await player.Click("PerformanceTab");
        await player.Click("NextEngine");
        await look("tuning-engines");
        await player.Click("Turbo_Main_TitlePartUI");
        await look("tuning-part");
        await player.Click("SuspensionTab");
        await look("tuning-suspension");
        await player.Click("SuspensionExtra");
        await look("tuning-balance");
        // The wait gives the panel time to close before the walk ends, since it is run again for
        // the next language.
        await player.Click("Back");
        await player.Wait(Tempo.Panel.Seconds);
    }
}
