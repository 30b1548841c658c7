/*
 * Walks through the main menu, the modes, the maps, the settings, the exit and three popups, and
 * hands each view to look. It has to end on the main menu with the quality as it was, because the
 * same walk is run again for each window size and language.
 */
using Movaria.Game;
using Movaria.Game.Cars;
using Movaria.Game.Economy;
using Movaria.Game.Options;

namespace Movaria.Plays.Menus;

internal sealed class MainMenuVisit : ScreenVisit
{
    public override async Task Walk(Player player, Func<string, Task> look)
    {
        await look("main-menu");
        await player.Click("Singleplayer");
        await look("modes");
        await player.Click("FreeRide");
        await player.Click("Sunset");
        await look("map");
        await player.Click("Back");
        await player.Wait(Tempo.Panel.Seconds);

        var settings = SettingsManager.Instance.GetCurrentSettings();
        int quality = settings.Quality;
        // Changed while the map screen is closed, so that it opens without the night; the old
        // value goes back below for the next walk.
        settings.Quality = 0;
        await player.Click("FreeRide");
        await look("map-without-night");
        await player.Click("Back");
        await player.Wait(Tempo.Panel.Seconds);
        settings.Quality = quality;
        await player.Click("Back");

        await player.Click("Settings");
        foreach (string page in (string[])["picture", "sound", "controls", "language"])
        {
            await player.Click($"SETTINGS_{page.ToUpperInvariant()}");
            await look($"settings-{page}");
        }

        await player.Click("Back");
        await player.Click("Exit");
        await look("exit");
        await player.Click("Stay");

        var messenger = player.Game.Get<Messenger>();
        // Published directly, so no purchase has to fail first; each popup is closed before the
        // next is asked for.
        messenger.Publish(Topics.UI.SHOW_NOT_ENOUGH_MONEY_POPUP, CurrencyType.Soft);
        await look("short-of-money");
        await player.Click("PopupYes");
        messenger.Publish(Topics.UI.SHOW_NOT_ENOUGH_MONEY_POPUP, CurrencyType.Hard);
        await look("short-of-coins");
        await player.Click("PopupYes");
        messenger.Publish(Topics.UI.SHOW_MINIMUM_TIER_POPUP, CarCategory.Supercar);
        await look("car-needed");
        await player.Click("PopupYes");
    }
}
