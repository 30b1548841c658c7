using Movaria.Engine.Window;

namespace Movaria.Game.Loading;

/// <summary>Runs a full garbage collection at the end of a load, since full collections are avoided while driving.</summary>
internal sealed class GarbageSweep(Display display)
{
    private const long MuchRoom = 60 << 20;

    private long _heapAfterSqueeze;

    private static long Heap => GC.GetGCMemoryInfo().TotalCommittedBytes;

    public void Run()
    {
        // Games without a display run side by side, and would stop each other.
        if (display.Kind == DisplayKind.None)
            return;

        if (Heap < _heapAfterSqueeze + MuchRoom)
        {
            GC.Collect(GC.MaxGeneration, GCCollectionMode.Forced, blocking: false);
            return;
        }

        // Making a map leaves a heap several times its size, which only this slower kind hands back to the system.
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
        _heapAfterSqueeze = Heap;
        NativeHeap.Trim();
    }
}
