using Movaria.Game.Audio;
using Movaria.Game.Menus.Parts;

namespace Movaria.Game.Menus;

/// <summary>Ends the game when picture and sound have faded out.</summary>
public sealed class Farewell : Manager<Farewell>
{
    [Inject]
    private GameHost _game;

    public static void Begin() => InitGO();

    protected override void OnCreated() => FadeAndQuit().Forget();

    private async Task FadeAndQuit()
    {
        var dark = Plates.Ground(Palette.Ink);
        dark.Opacity = 0;
        Object.Add(new Screen { Content = dark, Depth = ScreenDepth.Loading });
        AudioManager.InstanceOrNull?.MuteMaster(UntilDestroyed);
        // Whoever has said "quit" may turn to another window at once.
        _game.Busy.Take(UntilDestroyed);
        await Cover.FadeTo(1, dark, UntilDestroyed);
        _game.Quit();
    }
}
