using Movaria.Engine.Window;
using Movaria.Game.Menus;
using Movaria.Game.Menus.Screens;
using Movaria.Game.Menus.SettingsScreens;
using Movaria.Game.Startup;

namespace Movaria.Bench;

/// <summary>The interface of the menus alone, at rest and on the move; the hall behind it isn't drawn.</summary>
internal sealed class Menu : WorstCase
{
    private const int FramesBetweenScreens = 20;

    public override void Run(Meter meter)
    {
        using var game = Meter.CreateGame();
        game.Finish(new GarageOpening().Open(game));
        using var covered = game.Get<PictureModule>().Covered.Take();
        int frame = 0;
        // A player has seen the first screen by now.
        using (game.Get<Display>().PictureWanted.Take())
            game.StepFor(1);

        meter.Frames(game, 120, "first-time", ChangeScreens);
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
}
