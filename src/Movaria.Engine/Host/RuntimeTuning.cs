using System.Runtime;

namespace Movaria.Engine.Host;

/// <summary>Settings of the .NET runtime (garbage collector, thread pool, compilation) that a process applies before it runs the game.</summary>
public static class RuntimeTuning
{
    public static void Apply()
    {
        NativeHeap.KeepSmall();
        ManagedHeap.UseLargePages();
        // No full collection stops a drive; loading screens make up for that.
        GCSettings.LatencyMode = GCLatencyMode.SustainedLowLatency;
        // A map takes a worker for each core. What the player waits for meanwhile must not queue behind it.
        ThreadPool.GetMinThreads(out int workers, out int forFiles);
        ThreadPool.SetMinThreads(3 * workers, forFiles);
    }

    /// <summary>
    /// Notes which methods this start had to compile (some generic ones can't be precompiled), and has those of the last
    /// one compiled on another core before the main thread comes to them.
    /// </summary>
    /// <param name="name">Of the list. A damaged one only costs the time.</param>
    public static void CompileAhead(string cacheFolder, string name)
    {
        try
        {
            Directory.CreateDirectory(cacheFolder);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            return;
        }

        ProfileOptimization.SetProfileRoot(cacheFolder);
        ProfileOptimization.StartProfile($"{name}.methods");
    }
}
