/*
 * Starts the sample in one of three ways, chosen from the command line: a window, a scripted run
 * of two users, or the usage text. Create builds the game host for the first two. The exit code is
 * 0 for success, 1 when the scripted run reports failures and 2 for words that can't be read.
 */
using Movaria.Engine.Playing;
using Movaria.Engine.Window;
using Movaria.Game.Online;
using Movaria.Sample.Start;

namespace Movaria.Sample;

internal static class Program
{
    private const string Usage = """
        Movaria.Sample               shows the online services in a window
          --server ADDRESS           uses those of a server; without one they are in this program
          --saves FOLDER             keeps the user's files there: with another folder you are another user
          --play [PICTURES-FOLDER]   two users meet on a server of their own, by script
        """;

    private static int Main(string[] words) =>
        words switch
        {
            ["--play"] => Play(null),
            ["--play", var pictures] => Play(pictures),
            _ => ReadOptions(words) is { } options ? Run(options) : Explain(),
        };

    /// <summary>A program with its services, scenes and files of its own. The player's are never touched.</summary>
    internal static GameHost Create(GameOptions options)
    {
        var game = new GameHost(
            services =>
            {
                services.AddSubsystems();
                FrameworkInstaller.InstallBindings(services);
            },
            options with
            {
                ContentFolder = Path.Combine(AppContext.BaseDirectory, "content"),
            }
        );
        SampleScenes.AddTo(game.Get<Assets>());
        return game;
    }

    private static int Run(Dictionary<string, string> options)
    {
        string folder = options.GetValueOrDefault("--saves") ?? $"{Folders.Saves}.Sample";
        // Declared before the game, so it is disposed after it and can still take what the game
        // writes while closing.
        using var log = new LogFile(folder);
        using var game = Create(new GameOptions { Display = DisplayKind.Window, SaveFolder = folder });
        game.Log.Written += log.Write;
        game.Get<CloudChoice>().Server = options.GetValueOrDefault("--server");
        game.World.LoadScene(SampleScenes.Root).Forget();
        game.Run();
        return 0;
    }

    private static int Play(string? pictures)
    {
        var options = new GameOptions { Display = DisplayKind.Offscreen, IsScripted = true };
        var report = PlayRunner.Run(new TwoUsers(), () => Create(options), pictures, Console.Out);
        Console.WriteLine(report);
        return report.Failed == 0 ? 0 : 1;
    }

    private static int Explain()
    {
        Console.Error.WriteLine(Usage);
        return 2;
    }

    /// <summary>
    /// Reads the words as pairs and gives null if one isn't known. An odd count leaves a last chunk
    /// of one word, which matches no pattern; no words at all give an empty result, and the window
    /// opens with defaults. Of a repeated option the first counts, as ToDictionary would throw on
    /// the second: --saves a --saves b uses a.
    /// </summary>
    private static Dictionary<string, string>? ReadOptions(string[] words)
    {
        var pairs = words.Chunk(2).ToArray();
        bool isKnown = pairs.All(pair =>
            pair is ["--saves", _] or ["--server", _] && (pair[0] != "--server" || CloudChoice.Read(pair[1]) is not null)
        );
        return isKnown ? pairs.DistinctBy(pair => pair[0]).ToDictionary(pair => pair[0], pair => pair[1]) : null;
    }
}
