using Movaria.Game.Online;

namespace Movaria;

/// <summary>What the program was asked to do.</summary>
internal sealed record CommandLine(
    string? Open = null,
    string? Play = null,
    string? Pictures = null,
    string? Saves = null,
    string? Server = null,
    bool Offscreen = false,
    int? Seed = null
)
{
    public const string Usage = """
        Movaria                 starts the game
          --open NAME           opens one scene, state or part; without a known name it lists them
          --play NAME           runs a scripted play; without a known name it lists them
          --pictures FOLDER     where the play keeps its pictures and its sound
          --seed NUMBER         gives the play other traffic and other luck
          --offscreen           plays without a window
          --saves FOLDER        keeps the player's files there
          --server ADDRESS      plays with others on this server, such as https://play.example.org
        """;

    /// <summary>Null if the words make no sense.</summary>
    public static CommandLine? Parse(string[] words)
    {
        CommandLine? line = new();
        for (int i = 0; i < words.Length && line is not null; i++)
        {
            line = words[i] switch
            {
                "--open" => line with { Open = Value(ref i) ?? "" },
                "--play" => line with { Play = Value(ref i) ?? "" },
                "--pictures" => Value(ref i) is { } folder ? line with { Pictures = folder } : null,
                "--saves" => Value(ref i) is { } folder ? line with { Saves = folder } : null,
                "--server" => Value(ref i) is { } server && CloudChoice.Read(server) is not null ? line with { Server = server } : null,
                "--seed" => int.TryParse(Value(ref i), out int seed) ? line with { Seed = seed } : null,
                "--offscreen" => line with { Offscreen = true },
                _ => null,
            };
        }

        return
            line
                is { Play: null, Offscreen: true }
                    or { Play: null, Pictures: not null }
                    or { Play: null, Seed: not null }
                    or { Play: not null, Open: not null }
            ? null
            : line;

        string? Value(ref int i) => i + 1 < words.Length && !words[i + 1].StartsWith("--", StringComparison.Ordinal) ? words[++i] : null;
    }
}
