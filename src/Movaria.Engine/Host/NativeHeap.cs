using System.Runtime.InteropServices;

namespace Movaria.Engine.Host;

/// <summary>
/// The memory that graphics driver and painter take from the C library. On Linux that library keeps what they have freed,
/// unless it is asked; other systems need nothing.
/// </summary>
public static unsafe class NativeHeap
{
    // Numbers of the C library's settings.
    private const int TrimThreshold = -1,
        MapThreshold = -3,
        MostArenas = -8;

    private const int Megabyte = 1 << 20;

    /// <summary>
    /// Call it before anything else takes memory. By itself the library gives each thread a heap of its own and lets each
    /// keep up to 64 MB of what was freed, out of reach of <see cref="Trim"/>: after a dozen maps that came to 170 MB.
    /// </summary>
    public static void KeepSmall()
    {
        if (Find("mallopt") is not (var function and not 0))
            return;

        var set = (delegate* unmanaged<int, int, int>)function;
        set(MostArenas, 1);
        // What is larger goes back at once. What a frame needs is smaller, and stays for the next one.
        set(MapThreshold, 4 * Megabyte);
        set(TrimThreshold, 8 * Megabyte);
    }

    /// <summary>Hands everything back that is free.</summary>
    public static void Trim()
    {
        if (Find("malloc_trim") is var trim and not 0)
            ((delegate* unmanaged<nuint, int>)trim)(0);
    }

    private static nint Find(string function) =>
        NativeLibrary.TryLoad("libc.so.6", out nint library) && NativeLibrary.TryGetExport(library, function, out nint address) ? address : 0;
}
