/*
 * Goes with the gamepad from the garage onto the road, pauses and resumes there, visits the
 * settings from the pause, and returns to the main menu. The steps build on each other: Choose
 * starts from the focus that the step before it has left, and the local Press waits after each
 * button so that the next check sees its effect.
 */
using Movaria.Game.Loading;
using Movaria.Game.Menus;
using Movaria.Game.Menus.Screens;
using Movaria.Game.Menus.SettingsScreens;
using Movaria.Game.Startup;
using Movaria.Game.States;

namespace Movaria.Plays.Menus;

/// <summary>From the start onto the road in four presses, through the pause, and home again: all with the gamepad.</summary>
internal sealed class OffAndBack : Play
{
    private const int MostPresses = 4;

    public override async Task Run(Player player)
    {
        var time = player.Game.Time;
        var focus = player.Game.Get<UiRoot>().Focus;
        await player.Open<GarageOpening>();
        // Only South counts: the step to the right on the mode screen is taken within the same
        // round. The loop ends early once the garage state is left.
        for (int presses = 0; presses < MostPresses && GameStateManager.Instance.IsGarageState; presses++)
        {
            await player.Wait(0.5f);
            // Lessons, where there are any, stand to the left of it.
            if (UIManager.Instance.CurrentScreen is GameModeSelectScreen)
                await player.Press(PadButton.Right);
            await player.Press(PadButton.South);
        }

        await SceneLoaderManager.Settled();
        player.Check("four presses lead onto the road", GameStateManager.Instance.CurrentState?.ID == GameStateID.FreeRide);
        await player.Wait(1);

        await Press(PadButton.East);
        player.Check("only Start pauses", !time.Paused.Any);
        await Press(PadButton.Start);
        player.Check("the pause stops the time", time.Paused.Any);
        await Choose("Settings");
        player.Game.Get<UISizeController>().Size = 1;
        await Press(PadButton.East);
        player.Check("back from the settings leads to the pause", time.Paused.Any && focus.Current?.Name == "Settings");
        await Press(PadButton.Start);
        player.Check("Start resumes, and leaves no control with the focus", !time.Paused.Any && focus.Current is null);
        await player.Picture("largest-display");

        await Press(PadButton.Start);
        await Choose("MainMenu");
        // Choose has already pressed South on MainMenu; this second press confirms it before the
        // scene loads.
        await Press(PadButton.South);
        await SceneLoaderManager.Settled();
        await player.Until("the main menu is back", () => UIManager.Instance.CurrentScreen is MainMenuScreen { TakesInput: true });
        player.Check("the time runs again", !time.Paused.Any && focus.Current?.Name == "Singleplayer");

        async Task Press(PadButton button)
        {
            await player.Press(button);
            await player.Wait(0.4f);
        }

        async Task Choose(string name)
        {
            // Takes no step when the focus is on the name already, and at most five downwards.
            for (int presses = 0; presses < 5 && focus.Current?.Name != name; presses++)
                await player.Press(PadButton.Down);
            await Press(PadButton.South);
        }
    }
}
