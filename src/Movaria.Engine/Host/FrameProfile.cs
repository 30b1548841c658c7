using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Movaria.Engine.Host;

/// <summary>Measures how long each phase of a frame takes, and how much garbage it allocates.</summary>
public sealed class FrameProfile
{
    // With room ahead, or it would count its own garbage.
    private readonly Dictionary<string, (long Ticks, long Bytes, long Longest)> _sums = new(64);
    private (long Ticks, long Bytes) _last;

    public IEnumerable<(string Name, TimeSpan Total)> Phases => _sums.Select(phase => (phase.Key, Stopwatch.GetElapsedTime(0, phase.Value.Ticks)));

    public IEnumerable<(string Name, long Bytes)> Garbage => _sums.Select(phase => (phase.Key, phase.Value.Bytes));

    /// <summary>The worst single turn of each phase.</summary>
    public IEnumerable<(string Name, TimeSpan Time)> Longest => _sums.Select(phase => (phase.Key, Stopwatch.GetElapsedTime(0, phase.Value.Longest)));

    internal void Begin() => _last = (Stopwatch.GetTimestamp(), GC.GetAllocatedBytesForCurrentThread());

    /// <summary>Books what has been spent since the last call, without the time that the booking itself takes.</summary>
    internal void Book(string phase)
    {
        long ticks = Stopwatch.GetTimestamp() - _last.Ticks,
            bytes = GC.GetAllocatedBytesForCurrentThread() - _last.Bytes;
        ref var sum = ref CollectionsMarshal.GetValueRefOrAddDefault(_sums, phase, out _);
        sum = (sum.Ticks + ticks, sum.Bytes + bytes, Math.Max(sum.Longest, ticks));
        Begin();
    }
}
