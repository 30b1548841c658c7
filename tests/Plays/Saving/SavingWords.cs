using Movaria.Game.Startup;

namespace Movaria.Plays.Saving;

internal static class SavingWords
{
    extension(Player player)
    {
        public string SaveFolder => player.Game.Get<GameOptions>().SaveFolder ?? throw new PlayException("this play needs a save folder");

        /// <summary>Starts another game on a copy of what this one has on disk, asks it something in its garage, and ends it.</summary>
        public async Task<T> InSecondGame<T>(Func<GameHost, T> ask)
        {
            // What this frame has flushed is on disk by then.
            await player.Wait(0.1f);
            var copy = Directory.CreateTempSubdirectory("movaria-");
            try
            {
                foreach (string file in Directory.GetFiles(player.SaveFolder, "*.json", SearchOption.AllDirectories))
                {
                    var target = new FileInfo(Path.Combine(copy.FullName, Path.GetRelativePath(player.SaveFolder, file)));
                    target.Directory!.Create();
                    File.Copy(file, target.FullName);
                }

                return await player.InSession(copy.FullName, ask);
            }
            finally
            {
                copy.Delete(recursive: true);
            }
        }

        /// <summary>The same on a folder that no running game has claimed.</summary>
        public Task<T> InSession<T>(string folder, Func<GameHost, T> ask) =>
            player.Game.Dispatcher.InBackground(() =>
            {
                using var game = GameSetup.Create(new GameOptions { SaveFolder = folder });
                game.Finish(new StartOpening().Open(game));
                return ask(game);
            });
    }
}
