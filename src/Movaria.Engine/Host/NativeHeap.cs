using System.Runtime.InteropServices;

namespace Movaria.Engine.Host;

/// <summary>
/// The memory that graphics driver and painter take from the C library. On Linux that library keeps what they have freed,
/// unless it is asked; other systems need nothing.
/// </summary>
public static unsafe class NativeHeap
{
    /// <summary>The number of this advice to the system.</summary>
    internal const int UseLargePages = 14;

    // Numbers of the C library's settings.
    private const int TrimThreshold = -1,
        GrowthStep = -2,
        MapThreshold = -3,
        MostMapped = -4,
        MostArenas = -8;

    private const int Megabyte = 1 << 20,
        LargePage = 2 * Megabyte;

    /// <summary>What a start takes, with a city. What it leaves costs no memory.</summary>
    private const int StartSize = 512 * Megabyte;

    /// <summary>
    /// Call it before anything else takes memory. By itself the library gives each thread a heap of its own and lets each
    /// keep up to 64 MB of what was freed, out of reach of <see cref="Trim"/>: after a dozen maps that came to 170 MB.
    /// </summary>
    public static void KeepSmall()
    {
        Set(MostArenas, 1);
        GrowForStart();
    }

    /// <summary>Hands everything back that is free.</summary>
    public static void Trim()
    {
        // What is larger goes back at once. What a frame needs is smaller, and stays for the next one.
        Set(MapThreshold, 4 * Megabyte);
        Set(MostMapped, 65_536);
        Set(TrimThreshold, 8 * Megabyte);
        if (Find("malloc_trim") is var trim and not 0)
            ((delegate* unmanaged<nuint, int>)trim)(0);
    }

    /// <summary>
    /// Linux hands out memory in pages of 4 kB, each at its first use. Without a graphics card a start uses a hundred
    /// thousand new ones, which takes a third of a second: so it gets one region with pages of 2 MB.
    /// </summary>
    private static void GrowForStart()
    {
        if (Find("madvise") is not (var advise and not 0))
            return;

        Set(TrimThreshold, 2 * StartSize);
        Set(MostMapped, 0);
        Set(GrowthStep, StartSize);
        void* first = NativeMemory.Alloc(LargePage);
        Set(GrowthStep, Megabyte);
        nuint start = ((nuint)first + LargePage - 1) / LargePage * LargePage;
        // Where the system has none to give, it goes on with small ones.
        _ = ((delegate* unmanaged<nuint, nuint, int, int>)advise)(start, StartSize, UseLargePages);
        NativeMemory.Free(first);
    }

    private static void Set(int setting, int value)
    {
        if (Find("mallopt") is var function and not 0)
            ((delegate* unmanaged<int, int, int>)function)(setting, value);
    }

    internal static nint Find(string function) =>
        NativeLibrary.TryLoad("libc.so.6", out nint library) && NativeLibrary.TryGetExport(library, function, out nint address) ? address : 0;
}
