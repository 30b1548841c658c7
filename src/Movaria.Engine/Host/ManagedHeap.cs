using System.Globalization;
using System.Runtime.InteropServices;

namespace Movaria.Engine.Host;

/// <summary>The memory that .NET's garbage collector hands out. On Linux it can come in large pages.</summary>
internal static unsafe class ManagedHeap
{
    /// <summary>
    /// As <see cref="NativeHeap"/> does for the start. The collector reserves all its addresses when the process begins;
    /// they stand in the system's list of them as neighbours.
    /// </summary>
    public static void UseLargePages()
    {
        try
        {
            AskForLargePages();
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            // A sandbox may hide the list. Then the start takes a little longer.
        }
    }

    private static void AskForLargePages()
    {
        const string listOfRanges = "/proc/self/maps";
        if (NativeHeap.Find("madvise") is not (var advise and not 0) || !File.Exists(listOfRanges))
            return;

        byte[] inside = GC.AllocateUninitializedArray<byte>(1, pinned: true);
        nuint address = (nuint)Marshal.UnsafeAddrOfPinnedArrayElement(inside, 0),
            first = 0,
            end = 0;
        foreach (string line in File.ReadLines(listOfRanges))
        {
            var range = line.AsSpan(0, line.IndexOf(' '));
            int dash = range.IndexOf('-');
            nuint start = nuint.Parse(range[..dash], NumberStyles.HexNumber, CultureInfo.InvariantCulture);
            if (start != end)
            {
                if (address < end)
                    break;
                first = start;
            }

            end = nuint.Parse(range[(dash + 1)..], NumberStyles.HexNumber, CultureInfo.InvariantCulture);
        }

        if (first <= address && address < end)
            _ = ((delegate* unmanaged<nuint, nuint, int, int>)advise)(first, end - first, NativeHeap.UseLargePages);
    }
}
