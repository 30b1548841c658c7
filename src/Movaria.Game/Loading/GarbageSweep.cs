using Movaria.Engine.Window;

namespace Movaria.Game.Loading;

/// <summary>Runs a full garbage collection at the end of a load, since full collections are avoided while driving.</summary>
internal sealed class GarbageSweep(Display display, Dispatcher dispatcher)
{
    private const long MuchRoom = 60 << 20;

    /// <summary>By then the driver has compiled the level's shaders, and all models are on the GPU.</summary>
    private const float SecondsToSettle = 10;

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

    /// <summary>Compiling the shaders of a level's first pictures leaves another seventy megabytes behind.</summary>
    public async Task RunAgainLater()
    {
        await Wait.Seconds(SecondsToSettle);
        if (display.Kind != DisplayKind.None)
            await dispatcher.InBackground(NativeHeap.Trim);
    }
}
