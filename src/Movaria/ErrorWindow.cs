using System.Text.RegularExpressions;
using SDL;

namespace Movaria;

/// <summary>
/// The message box for a game that has to close because of an error. It uses nothing of the game, since that may be
/// what has failed.
/// </summary>
internal static partial class ErrorWindow
{
    public static void Show(Exception failure, LogFile log)
    {
        log.WriteNow(new LogEntry(LogLevel.Error, "Movaria has stopped", failure, DateTime.Now));
        Say(
            $"Movaria ran into an error and has to close.\n\n{failure.Message}\n\n"
                + (log.Place is { } place ? $"The log is in {place}" : "No log could be written.")
        );
    }

    /// <summary>On the console too: there may be no screen.</summary>
    public static unsafe void Say(string text)
    {
        Console.Error.WriteLine(text);
        SDL3.SDL_ShowSimpleMessageBox(SDL_MessageBoxFlags.SDL_MESSAGEBOX_ERROR, "Movaria", LongLine().Replace(text, "$1\n"), null);
    }

    /// <summary>Some systems don't break lines, and the window would be wider than the screen.</summary>
    [GeneratedRegex(@"(?<=^|\G)(?=.{81})(.{1,80}) ", RegexOptions.Multiline)]
    private static partial Regex LongLine();
}
