using System.Diagnostics;

namespace Movaria.Bench;

/// <summary>Times the load steps by their lines in the log: each with the frame after it, and with all that shares its frames.</summary>
internal sealed class StepTimes
{
    private const double CostlyMilliseconds = 40;

    private readonly List<(string Name, double Milliseconds, double Cpu)> _ended = [];
    private (long Clock, double Cpu) _start;

    public StepTimes(Log log) => log.Written += Hear;

    /// <summary>Those that have ended since the last call.</summary>
    public void PrintCostly(Meter meter, string load)
    {
        foreach (var (name, milliseconds, cpu) in _ended.Where(step => step.Milliseconds >= CostlyMilliseconds))
        {
            meter.Print($"{load}.{name}", milliseconds, "ms");
            meter.Print($"{load}.{name}.cpu.main-thread", cpu, "ms");
        }

        _ended.Clear();
    }

    private void Hear(LogEntry entry)
    {
        switch (entry.Message.Split(' '))
        {
            case ["LOADING-TIME", "Started", ..]:
                _start = (Stopwatch.GetTimestamp(), ThreadTime.Milliseconds);
                break;
            case ["LOADING-TIME", "Ended", _, var name, ..]:
                _ended.Add((name, Stopwatch.GetElapsedTime(_start.Clock).TotalMilliseconds, ThreadTime.Milliseconds - _start.Cpu));
                break;
        }
    }
}
