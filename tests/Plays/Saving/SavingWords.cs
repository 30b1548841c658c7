using Movaria.Game.Startup;

namespace Movaria.Plays.Saving;

internal static class SavingWords
{
    /// <summary>Starts another game on the same saves, asks it something in its garage, and ends it.</summary>
    public static Task<T> InSecondGame<T>(this Player player, Func<GameHost, T> ask)
    {
        string folder = player.Game.Get<GameOptions>().SaveFolder ?? throw new PlayException("this play needs a save folder");
        return player.Game.Dispatcher.InBackground(() =>
        {
            using var game = GameSetup.Create(new GameOptions { SaveFolder = folder });
            game.Finish(new StartOpening().Open(game));
            return ask(game);
        });
    }
}
