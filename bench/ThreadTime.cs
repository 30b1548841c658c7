using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Movaria.Bench;

/// <summary>The time for which this thread has had a processor: unlike the clock, it stands still while other programs run.</summary>
internal static unsafe class ThreadTime
{
    /// <summary>Windows counts it only in steps of 16 ms; there the clock stands in.</summary>
    public static double Milliseconds
    {
        get
        {
            if (OperatingSystem.IsWindows())
                return Stopwatch.GetElapsedTime(0).TotalMilliseconds;

            long* time = stackalloc long[2];
            ReadClock(OperatingSystem.IsMacOS() ? 16 : 3, time); // CLOCK_THREAD_CPUTIME_ID
            return time[0] * 1e3 + time[1] / 1e6;
        }
    }

    [DllImport("libc", EntryPoint = "clock_gettime")]
    private static extern int ReadClock(int clock, long* secondsAndNanoseconds);
}
