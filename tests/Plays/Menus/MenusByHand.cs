/*
 * Sends one round of errands through the menus three times, with arrow keys, left hand and
 * gamepad. RunErrands knows only the UiKey it wants pressed; Run passes it a function that looks
 * up the real key or button in Controls. Within it, Arrive waits for a screen, Reach moves the
 * focus to a control and Choose confirms it, and each round ends on the main menu, where the next
 * begins. PassLockedNight comes last, since it sets the quality to 0 and the errands need the
 * night.
 */
using Movaria.Game.FreeRide;
using Movaria.Game.Menus;
using Movaria.Game.Menus.Parts;
using Movaria.Game.Menus.Screens;
using Movaria.Game.Menus.SettingsScreens;
using Movaria.Game.Options;
using Movaria.Game.Startup;
using Movaria.Game.States;
using Movaria.Game.Texts;

namespace Movaria.Plays.Menus;

/// <summary>The same errands with the arrow keys, with the left hand alone, and with the gamepad.</summary>
internal sealed class MenusByHand : Play
{
    /// <summary>
    /// Holds a row for each key the errands press; a key without one would throw at the lookup.
    /// </summary>
    private static readonly Dictionary<UiKey, (Key Key, Key LeftHand, PadButton Button)> Controls = new()
    {
        [UiKey.Left] = (Key.Left, Key.A, PadButton.Left),
        [UiKey.Right] = (Key.Right, Key.D, PadButton.Right),
        [UiKey.Up] = (Key.Up, Key.W, PadButton.Up),
        [UiKey.Down] = (Key.Down, Key.S, PadButton.Down),
        [UiKey.Accept] = (Key.Enter, Key.Space, PadButton.South),
        [UiKey.Back] = (Key.Escape, Key.Backspace, PadButton.East),
        [UiKey.PageRight] = (Key.PageDown, Key.E, PadButton.RightShoulder),
    };

    public override async Task Run(Player player)
    {
        await player.Open<GarageOpening>();
        await RunErrands(player, "keys", key => player.Press(Controls[key].Key));
        await RunErrands(player, "wasd", key => player.Press(Controls[key].LeftHand));
        await RunErrands(player, "pad", key => player.Press(Controls[key].Button));
        await player.Picture("pad-hints");
        await PassLockedNight(player);
    }

    /// <summary>The lowest quality has no night. What stands in its place must not send the focus to another row.</summary>
    private static async Task PassLockedNight(Player player)
    {
        SettingsManager.Instance.GetCurrentSettings().Quality = 0;
        var focus = player.Game.Get<UiRoot>().Focus;
        foreach (string mode in (string[])["FreeRide", "Race"])
        {
            await player.Click("Singleplayer");
            await player.Click(mode);
            await player.Click("Rain");
            await player.Press(PadButton.Right);
            await player.Picture($"{mode}-locked-night");
            // The first press to the right led from Rain to the place of the night, and this one
            // must go on to Drive.
            await player.Press(PadButton.Right);
            player.Check($"{mode}: to the right of the locked night is the way on ({focus.Current?.Name})", focus.Current?.Name == "Drive");
            // Once back to the modes and once to the main menu, where the next round clicks
            // Singleplayer.
            await player.Click("Back");
            await player.Click("Back");
        }
    }

    private static async Task RunErrands(Player player, string hand, Func<UiKey, Task> press)
    {
        var focus = player.Game.Get<UiRoot>().Focus;
        var settings = SettingsManager.Instance.GetCurrentSettings();

        await Arrive<MainMenuScreen>();
        await Choose("Singleplayer", UiKey.Up);
        await Arrive<GameModeSelectScreen>();
        await Choose("FreeRide", UiKey.Right);
        await Arrive<MapSelectionScreen>();
        await Choose("Night", UiKey.Left);
        await press(UiKey.PageRight);
        player.Check($"{hand}: the page key goes on to rain", player.Find("Rain") is PhotoCard { IsChosen: true });
        await press(UiKey.Up);
        await Choose("NextMap", UiKey.Right);
        // Read after the choice, because the plan holds the new map only then.
        string map = GameStateManager.Instance.Plan.MapName;
        player.Check(
            $"{hand}: the next map, {map}, in the rain",
            map != LevelManager.DEFAULT_MAP_NAME && player.Find("Rain") is PhotoCard { IsChosen: true }
        );
        await player.Picture($"{hand}-next-map");
        await press(UiKey.Left);
        await Choose(LevelManager.DEFAULT_MAP_NAME, UiKey.Left);
        player.Check($"{hand}: and back", GameStateManager.Instance.Plan.MapName == LevelManager.DEFAULT_MAP_NAME);
        await press(UiKey.Back);
        await press(UiKey.Back);
        await Arrive<MainMenuScreen>();

        await Choose("Settings", UiKey.Down);
        await Arrive<SettingsScreen>();
        await press(UiKey.PageRight);
        // Nothing here puts the volume back afterwards, so each hand lowers it further, and there
        // has to be room for three steps.
        float volume = settings.SoundVolume;
        await press(UiKey.Left);
        player.Check($"{hand}: the sound is lower", settings.SoundVolume < volume);
        await press(UiKey.PageRight);
        await Reach("KeyPause", UiKey.Down);
        await player.Picture($"{hand}-last-key");
        await press(UiKey.PageRight);
        await Choose(nameof(LanguageType.FRENCH), UiKey.Down);
        await Choose(nameof(LanguageType.ENGLISH), UiKey.Up);
        player.Check($"{hand}: the language has gone there and back", player.Game.Get<Strings>().Locale == "en");
        await press(UiKey.Back);
        await Arrive<MainMenuScreen>();
        // The focus has to return to the entry that led to the settings.
        player.Check($"{hand}: the menu is as it was left", focus.Current?.Name == "Settings");

        await press(UiKey.Back);
        await Arrive<ExitScreen>();
        await Choose("Stay", UiKey.Left);
        await Arrive<MainMenuScreen>();

        // The type alone isn't enough: the screen must take input and a control must have the
        // focus, since Reach steers by the focused name.
        Task Arrive<T>() =>
            player.Until($"{hand}: {typeof(T).Name}", () =>
                UIManager.Instance.CurrentScreen is { TakesInput: true } and T && focus.Current is not null
            );

        async Task Reach(string name, UiKey direction)
        {
            // No press is made when the focus is there already. The limit of 60 ends the search
            // for a name that isn't reached, and the check below then fails.
            for (int presses = 0; presses < 60 && focus.Current?.Name != name; presses++)
                await press(direction);
            player.Check($"{hand}: {name} has the focus", focus.Current?.Name == name);
        }

        async Task Choose(string name, UiKey direction)
        {
            await Reach(name, direction);
            await press(UiKey.Accept);
        }
    }
}
