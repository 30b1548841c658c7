using System.Diagnostics;

namespace Movaria.Engine.Host;

/// <summary>Sums up where the frames spend their time.</summary>
public sealed class FrameProfile
{
    private readonly Dictionary<string, long> _ticks = [];
    private long _last;

    public IEnumerable<(string Name, TimeSpan Total)> Phases => _ticks.Select(phase => (phase.Key, Stopwatch.GetElapsedTime(0, phase.Value)));

    internal void Begin() => _last = Stopwatch.GetTimestamp();

    /// <summary>Books the time since the last call.</summary>
    internal void Book(string phase)
    {
        long now = Stopwatch.GetTimestamp();
        _ticks[phase] = _ticks.GetValueOrDefault(phase) + now - _last;
        _last = now;
    }
}
