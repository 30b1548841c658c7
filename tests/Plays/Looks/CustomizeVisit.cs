/*
 * Walks through paint, bonnet, plate and interior of the customize screen and hands each view over
 * for a look. The colour and the bonnet are only tried on, not bought.
 */
using Movaria.Game.Looks.Customize;
using Movaria.Game.Menus;
using Movaria.Plays.Menus;
using static Movaria.Game.Looks.AnchorNames;

namespace Movaria.Plays.Looks;

internal sealed class CustomizeVisit : ScreenVisit
{
    public override Opening Opening => new CustomizeOpening();

    public override async Task Walk(Player player, Func<string, Task> look)
    {
        // The walk ends with Back, so opening the screen here lets it start from the garage too.
        UIManager.Instance.OpenScreen<CustomizeScreen>();
        await player.Click(PAINT_ANCHOR);
        await player.Click("Swatch1");
        await look("customize-paint");
        await player.Click(BONNET_ANCHOR);
        await player.Click("Bonnet_louvres");
        await look("customize-parts");
        await player.Click(LICENSE_PLATE_ANCHOR);
        await look("customize-plate");
        await player.Click(INTERIOR_ANCHOR);
        await look("customize-cabin");
        await player.Click("Back");
        await player.Wait(Tempo.Panel.Seconds);
    }
}
