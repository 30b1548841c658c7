using System.Diagnostics;

namespace Movaria.Engine.Host;

internal static class FrameLimit
{
    // Sleeping is only exact to a millisecond or two; the rest is waited out awake.
    private static readonly TimeSpan Imprecision = TimeSpan.FromMilliseconds(2);

    public static void Wait(long frameStart, double frameSeconds)
    {
        var length = TimeSpan.FromSeconds(frameSeconds);
        var left = length - Stopwatch.GetElapsedTime(frameStart);
        if (left > Imprecision)
            Thread.Sleep(left - Imprecision);

        while (Stopwatch.GetElapsedTime(frameStart) < length)
            Thread.SpinWait(50);
    }
}
