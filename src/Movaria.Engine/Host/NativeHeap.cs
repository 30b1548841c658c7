using System.Runtime.InteropServices;

namespace Movaria.Engine.Host;

/// <summary>
/// The memory that graphics driver and painter take from the C library. On Linux that library keeps what they have freed,
/// unless it is told otherwise; other systems need nothing.
/// </summary>
public static unsafe class NativeHeap
{
    private const int MmapThreshold = -3;

    /// <summary>Hands everything back that is free.</summary>
    public static void Trim()
    {
        if (Find("malloc_trim") is var trim and not 0)
            ((delegate* unmanaged<nuint, int>)trim)(0);
    }

    /// <summary>
    /// From now on each block of a megabyte and more goes back as soon as it is freed. By itself the library would soon lay
    /// such blocks between the small ones, where they leave gaps: with each new map the game would grow.
    /// </summary>
    internal static void KeepLargeBlocksApart()
    {
        if (Find("mallopt") is var set and not 0)
            ((delegate* unmanaged<int, int, int>)set)(MmapThreshold, 1 << 20);
    }

    private static nint Find(string function) =>
        NativeLibrary.TryLoad("libc.so.6", out nint library) && NativeLibrary.TryGetExport(library, function, out nint address) ? address : 0;
}
