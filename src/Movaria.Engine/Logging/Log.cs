using System.Collections.Concurrent;

namespace Movaria.Engine.Logging;

public enum LogLevel
{
    Info,
    Warning,
    Error,
}

public sealed record LogEntry(LogLevel Level, string Message, Exception? Exception, DateTime Time)
{
    public override string ToString() =>
        Exception is null ? $"{Time:HH:mm:ss.fff} {Level}: {Message}" : $"{Time:HH:mm:ss.fff} {Level}: {Message}\n{Exception}";
}

/// <summary>What happens, for people to read and for listeners to keep. Can be used on every thread.</summary>
public sealed class Log
{
    private const int MostErrorsRemembered = 1_000;

    [ThreadStatic]
    private static bool _isTelling;

    private readonly ConcurrentDictionary<string, int> _errorCounts = new();

    /// <summary>Called on the thread that logs. What a listener logs itself is not told to listeners again.</summary>
    public event Action<LogEntry>? Written;

    public void Info(string message) => Write(LogLevel.Info, message, null);

    public void Warning(string message) => Write(LogLevel.Warning, message, null);

    public void Error(string message) => Write(LogLevel.Error, message, null);

    /// <summary>An error that comes in every frame is written the 1st, 10th, 100th… time.</summary>
    public void Error(Exception exception, string? message = null)
    {
        message ??= exception.Message;
        int times = CountError($"{message}: {exception.Message}");
        if (times == 1)
            Write(LogLevel.Error, message, exception);
        else if (Math.Log10(times) % 1 == 0)
            Write(LogLevel.Error, $"{message} ({times} times by now)", exception);
    }

    private int CountError(string error)
    {
        if (_errorCounts.Count >= MostErrorsRemembered)
            _errorCounts.Clear();
        return _errorCounts.AddOrUpdate(error, 1, static (_, count) => count + 1);
    }

    private void Write(LogLevel level, string message, Exception? exception)
    {
        if (_isTelling || Written is not { } listeners)
            return;

        var entry = new LogEntry(level, message, exception, DateTime.Now);
        _isTelling = true;
        try
        {
            foreach (var listener in Delegate.EnumerateInvocationList(listeners))
            {
                try
                {
                    listener(entry);
                }
                catch
                {
                    // A broken listener must not break the code that logs, nor keep the others from hearing.
                }
            }
        }
        finally
        {
            _isTelling = false;
        }
    }
}
