namespace Movaria.Game.Online;

public interface IErrorHandler
{
    void HandleError(string message);

    void HandleException(Exception exception);
}

/// <summary>For a game that reports nothing to anybody: its log file has all there is.</summary>
public sealed class DefaultErrorHandler : IErrorHandler
{
    public void HandleError(string message) { }

    public void HandleException(Exception exception) { }
}

/// <summary>Turns the log's errors into reports for a handler. Until there is one, it keeps the latest.</summary>
public sealed class ErrorMonitoring : IDisposable
{
    private const int MostPending = 100;

    private readonly Log _log;
    private readonly Lock _lock = new();
    private readonly Queue<string> _pending = [];
    private IErrorHandler? _handler;

    public ErrorMonitoring(Log log)
    {
        _log = log;
        log.Written += OnWritten;
    }

    public void SetErrorHandler(IErrorHandler errorHandler)
    {
        lock (_lock)
        {
            _handler = errorHandler;
            while (_pending.TryDequeue(out string? report))
                errorHandler.HandleError(report);
        }
    }

    public void Dispose() => _log.Written -= OnWritten;

    // Comes on the thread that logs.
    private void OnWritten(LogEntry entry)
    {
        if (entry.Level != LogLevel.Error)
            return;

        string report =
            $"{(entry.Exception is null ? "Error: " : "")}{entry.Message}\nStackTrace: {entry.Exception?.ToString() ?? Environment.StackTrace}";
        lock (_lock)
        {
            if (_handler is not null)
                _handler.HandleError(report);
            else
                _pending.Enqueue(report);
            if (_pending.Count > MostPending)
                _pending.Dequeue();
        }
    }
}
