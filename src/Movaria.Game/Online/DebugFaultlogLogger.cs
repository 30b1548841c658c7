namespace Movaria.Game.Online;

/// <summary>Copies the log, without its warnings, between the crash keys, so that one file tells what led to a crash.</summary>
public sealed class DebugFaultlogLogger : Manager<DebugFaultlogLogger>
{
    [Inject]
    private LocalLog _localLog;

    protected override void OnCreated() => Log.Written += HandleLog;

    protected override void OnDestroyed() => Log.Written -= HandleLog;

    // The log doesn't tell its listeners what they log themselves, so a failure here can't come round again.
    private void HandleLog(LogEntry entry)
    {
        if (entry.Level != LogLevel.Warning)
            _localLog.Write($"log {entry.Message}");
    }
}
