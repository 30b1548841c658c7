namespace Movaria.Game.Online;

/// <summary>Where analytics events and crash keys go: two small files beside the saves, the present one and the one before.</summary>
public sealed class LocalLog(GameOptions options) : IDisposable
{
    private const long MostBytes = 256 << 10;

    private readonly LogFile? _file = options.SaveFolder is { } folder ? new LogFile(folder, "events", MostBytes) : null;

    public event Action<string>? Written;

    public void Write(string line)
    {
        _file?.Write(new LogEntry(LogLevel.Info, line, null, DateTime.Now));
        Written?.Invoke(line);
    }

    public void Dispose() => _file?.Dispose();

    /// <summary>Runs a piece of bookkeeping that must never harm its caller: a failure is only logged.</summary>
    internal static void Guarded(Action report)
    {
        try
        {
            report();
        }
        catch (Exception exception)
        {
            GameHost.Find<Log>()?.Error(exception, "A report could not be written");
        }
    }
}
