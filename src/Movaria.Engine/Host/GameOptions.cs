using Movaria.Engine.Window;
using SkiaSharp;

namespace Movaria.Engine.Host;

/// <summary>Settings of one run: folders, display, time step, seed. The defaults suit tests.</summary>
public sealed record GameOptions
{
    /// <summary>Seconds of one step of rules and physics.</summary>
    public float FixedStep { get; init; } = 0.02f;

    /// <summary>The most game seconds that one frame may bring; keeps a hitch from becoming a leap.</summary>
    public float LongestFrame { get; init; } = 0.1f;

    /// <summary>Where the data that comes with the game lies.</summary>
    public string ContentFolder { get; init; } = FindContent();

    /// <summary>Where the player's own files lie. Without one, nothing is kept.</summary>
    public string? SaveFolder { get; init; }

    /// <summary>Where what takes long to make is kept for the next start. Without one, it is made each time.</summary>
    public string? CacheFolder { get; init; }

    public DisplayKind Display { get; init; }

    public SKSizeI WindowSize { get; init; } = new(1280, 720);

    /// <summary>Whether a script plays: the clock is fixed, and the sound is recorded instead of played.</summary>
    public bool IsScripted { get; init; }

    /// <summary>Plays and tests take the same course in every run: they are in lockstep, and chance has fixed seeds.</summary>
    public bool Repeats => IsScripted || Display == DisplayKind.None;

    /// <summary>
    /// Whether intro, consent, tutorial and the day's popups may come. Without it the game begins as for a player who is
    /// past them: so do tests, the benchmark, <c>--open</c>, and each play that doesn't ask for them.
    /// </summary>
    public bool GreetsPlayer { get; init; }

    /// <summary>Picks the numbers that <see cref="Chance"/> gives a play or a test. A player gets new ones at each start.</summary>
    public int Seed { get; init; }

    // A published game has its content beside it; one that runs in the repository reads it where it is edited.
    private static string FindContent()
    {
        for (var folder = new DirectoryInfo(AppContext.BaseDirectory); folder is not null; folder = folder.Parent)
        {
            if (Directory.Exists(Path.Combine(folder.FullName, "content", "strings")))
                return Path.Combine(folder.FullName, "content");
        }

        return Path.Combine(AppContext.BaseDirectory, "content");
    }
}
