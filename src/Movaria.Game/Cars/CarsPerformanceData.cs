using System.Text.Json.Serialization;
using Movaria.Game.Cars.Performance;
using Movaria.Game.Saving;

namespace Movaria.Game.Cars;

public sealed class CarsPerformanceData : IPersistentData
{
    public Dictionary<string, PerformanceData> Data = [];
}

/// <summary>The upgrades of one car.</summary>
public sealed class PerformanceData(string id)
{
    [JsonPropertyName("_id")]
    public string Id { get; } = id;

    public CarPerformanceSaveData PerformanceSaveData = new();
}

public sealed class PerformanceDataHandler : PersistentDataHandler<CarsPerformanceData>
{
    /// <summary>Answers with the stored object, or with a new one that is not stored yet.</summary>
    public void LoadData(string path, Action<PerformanceData>? onComplete) => onComplete?.Invoke(Data.Data.GetValueOrDefault(path) ?? new(path));

    public bool SaveData(string path, PerformanceData data)
    {
        Data.Data[path] = data;
        SaveData();
        return true;
    }
}
