using Movaria.Engine.Window;
using Movaria.Game.Menus;
using Movaria.Game.Menus.Screens;
using Movaria.Game.Menus.SettingsScreens;
using Movaria.Game.Startup;

namespace Movaria.Bench;

/// <summary>The interface of the menus alone, at rest and on the move; the hall behind it isn't drawn.</summary>
internal sealed class Menu : WorstCase
{
    private const int FramesBetweenScreens = 20,
        FramesToOpen = 60;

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
        // A player has seen the first screen by now.
        meter.Frames(game, 1, "first-picture");
        meter.Frames(game, 150, "main-menu");
        OpenEachOnce(game, meter);
        meter.Frames(game, 240, "moving", ChangeScreens);
        UIManager.Instance.OpenScreen<MainMenuScreen>();
        using (game.Get<Display>().PictureWanted.Take())
            game.StepFor(2);
        meter.Frames(game, 240, "still");

        void ChangeScreens()
        {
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
        game.Get<SoundModule>().Library.PreloadAll();
        foreach (string name in Tour)
        {
            game.Get<InputModule>().Later(game.Get<UiRoot>().Screen.Content.Find<ClickControl>(name)!.Click);
            double longest = 0;
            for (int frame = 0; frame < FramesToOpen; frame++)
            {
                double start = ThreadTime.Milliseconds;
                var profile = game.Profile = new FrameProfile();
                game.StepPatiently();
                longest = Math.Max(longest, ThreadTime.Milliseconds - start);
                if (ThreadTime.Milliseconds - start > 10)
                    Console.WriteLine(
                        $"   @{System.Diagnostics.Stopwatch.GetTimestamp() / 1e9:0.0000} {frame}: {ThreadTime.Milliseconds - start:0} "
                            + string.Join(
                                " ",
                                profile.Longest.Where(p => p.Time.TotalMilliseconds > 2).Select(p => $"{p.Item1}={p.Time.TotalMilliseconds:0}")
                            )
                    ); //DEBUG
            }

            meter.Print($"first-time.{name}.cpu.longest", longest, "ms");
        }
    }
}
