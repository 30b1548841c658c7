/*
 * Keeps one time in seconds per race, where a race is a map together with a number of laps. The
 * static methods reach the handler through PersistentDataManager's instance, so that manager must
 * exist before either is called.
 */
using System.ComponentModel.DataAnnotations;
using Movaria.Game.Saving;

namespace Movaria.Game.Progress;

public sealed class BestRaceTimesData : IPersistentData
{
    /// <summary>Seconds, by race.</summary>
    [Range(0, 1e6)]
    public Dictionary<string, double> Times = [];
}

public sealed class BestRaceTimesDataHandler : PersistentDataHandler<BestRaceTimesData>
{
    private static BestRaceTimesDataHandler Instance => PersistentDataManager.Instance.GetDataHandler<BestRaceTimesDataHandler>();

    /// <summary>
    /// Map "Harbor" with 3 laps gives "Harborx3". Saves hold these keys, so another format would
    /// lose sight of stored times.
    /// </summary>
    public static string GetRaceIdentifier(string mapName, int laps) => $"{mapName}x{laps}";

    /// <summary>Replaces the stored time: the caller decides which is the better one.</summary>
    public static void StoreBestTime(string mapName, int laps, TimeSpan time)
    {
        Instance.Data.Times[GetRaceIdentifier(mapName, laps)] = time.TotalSeconds;
        Instance.SaveAndFlush();
    }

    /// <summary>
    /// For an unknown race the time is zero, so look at the result before using it.
    /// </summary>
    public static bool LoadBestTime(string mapName, int laps, out TimeSpan time)
    {
        bool isKnown = Instance.Data.Times.TryGetValue(GetRaceIdentifier(mapName, laps), out double seconds);
        time = TimeSpan.FromSeconds(seconds);
        return isKnown;
    }
}
