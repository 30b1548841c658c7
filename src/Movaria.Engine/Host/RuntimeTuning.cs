using System.Runtime;

namespace Movaria.Engine.Host;

/// <summary>What a process that runs the game asks of .NET, first of all.</summary>
public static class RuntimeTuning
{
    /// <summary>No full collection stops a drive; loading screens make up for that.</summary>
    public static void KeepPausesShort() => GCSettings.LatencyMode = GCLatencyMode.SustainedLowLatency;

    /// <summary>
    /// Notes which methods this start needs, and has those of the last one compiled on another core before the main
    /// thread comes to them.
    /// </summary>
    /// <param name="name">Of the list. It is not written atomically: processes that run side by side can't share one.</param>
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
