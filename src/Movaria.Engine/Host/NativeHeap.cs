using System.Runtime.InteropServices;

namespace Movaria.Engine.Host;

/// <summary>
/// The memory that graphics driver and painter take from the C library. On Linux that library keeps what they have freed,
/// unless it is asked; other systems need nothing.
/// </summary>
public static unsafe class NativeHeap
{
    /// <summary>Hands everything back that is free.</summary>
    public static void Trim()
    {
        if (Find("malloc_trim") is var trim and not 0)
            ((delegate* unmanaged<nuint, int>)trim)(0);
    }

    private static nint Find(string function) =>
        NativeLibrary.TryLoad("libc.so.6", out nint library) && NativeLibrary.TryGetExport(library, function, out nint address) ? address : 0;
}
