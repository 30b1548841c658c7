/*
 * Opens the garage with its picture covered and measures the menus in three ways: a tour that
 * presses each button once, a steady change between two screens, and the main menu at rest. The
 * city map is made before any of it, so that work doesn't fall into the frames. The tour asks for
 * pictures throughout, while the other two measurements run without asking for them.
 */
using Movaria.Engine.Window;
using Movaria.Game.City;
using Movaria.Game.Menus;
using Movaria.Game.Menus.Screens;
using Movaria.Game.Menus.SettingsScreens;
using Movaria.Game.Startup;
using Movaria.Game.States;

namespace Movaria.Bench;

/// <summary>The interface of the menus alone, at rest and on the move; the hall behind it isn't drawn.</summary>
internal sealed class Menu : WorstCase
{
    private const int FramesBetweenScreens = 20,
        FramesToOpen = 60;

    /// <summary>
    /// A path, not a set: each name must be found on the screen that the presses before it have
    /// left open, so an entry can't be moved or removed alone.
    /// </summary>
    private static readonly string[] Tour =
    [
        "Singleplayer",
        "FreeRide",
        "Night",
        "Back",
        "Missions",
        "Back",
        "Back",
        "Garage",
        "CustomizeCharacter",
        "Back",
        "Customize",
        "Back",
        "Back",
        "Settings",
        "SETTINGS_SOUND",
        "SETTINGS_CONTROLS",
        "SETTINGS_LANGUAGE",
        "Back",
        "Exit",
        "Stay",
    ];

    public override void Run(Meter meter)
    {
        using var game = Meter.CreateGame();
        game.Finish(new GarageOpening().Open(game));
        using var covered = game.Get<PictureModule>().Covered.Take();
        int frame = 0;
        // A player has seen the first screen by now, and the city has been made beside the start.
        game.Finish(game.Get<MapMaker>().Get(LevelManager.DEFAULT_MAP_NAME));
        // One real picture before the measurements; the request ends with this step.
        using (game.Get<Display>().PictureWanted.Take())
            game.Step();

        meter.Frames(game, 150, "rehearsing");
        OpenEachOnce(game, meter);
        meter.Frames(game, 240, "moving", ChangeScreens);
        // Sets the screen for the measurement at rest, whichever one the changes ended on.
        UIManager.Instance.OpenScreen<MainMenuScreen>();
        using (game.Get<Display>().PictureWanted.Take())
            game.StepFor(2);
        meter.Frames(game, 240, "still");

        void ChangeScreens()
        {
            // Acts on frames 0, 20, 40 and so on, which makes 12 changes in 240 frames.
            if (frame++ % FramesBetweenScreens != 0)
                return;
            if (UIManager.Instance.CurrentScreen is MainMenuScreen)
                UIManager.Instance.OpenScreen<SettingsScreen>();
            else
                UIMainFlow.GoBack();
        }
    }

    /// <summary>The longest frame after each button, with the press in it, in the main thread's processor time.</summary>
    private static void OpenEachOnce(GameHost game, Meter meter)
    {
        using var drawn = game.Get<Display>().PictureWanted.Take();
        using var unmixed = game.Get<SoundModule>().Recorder?.Suspended.Take();
        // Sounds are loaded before the first press, so that loading them isn't counted as part of
        // a button's frame.
        game.Get<SoundModule>().Library.PreloadAll();
        foreach (string name in Tour)
        {
            // The control is looked up now, but the click is handed to the input module for later,
            // so that its work falls into the timed steps.
            game.Get<InputModule>().Later(game.Get<UiRoot>().Screen.Content.Find<ClickControl>(name)!.Click);
            double longest = 0;
            for (int frame = 0; frame < FramesToOpen; frame++)
            {
                double start = ThreadTime.Milliseconds;
                game.Step();
                // Processor time of this thread alone, so waiting doesn't lengthen a frame. The
                // longest of the 60 frames is kept.
                longest = Math.Max(longest, ThreadTime.Milliseconds - start);
            }

            meter.Print($"first-time.{name}.cpu.longest", longest, "ms");
        }
    }
}
