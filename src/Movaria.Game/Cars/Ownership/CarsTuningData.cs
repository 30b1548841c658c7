using System.Diagnostics.CodeAnalysis;
using Movaria.Game.Saving;

namespace Movaria.Game.Cars.Ownership;

public sealed class CarsTuningData : IPersistentData
{
    /// <summary>Looks, by preset id.</summary>
    public Dictionary<string, TuningData> Data = [];

    /// <summary>Body kit ids, by car id.</summary>
    public Dictionary<string, string> SelectedBodyKits = [];

    public Dictionary<string, SuspensionTuningState> SuspensionStates = [];
}

/// <summary>Its changes mark the record; none of them flushes.</summary>
public sealed class TuningDataHandler : PersistentDataHandler<CarsTuningData>, ITuningDataProvider
{
    public CarsTuningData GetCarsTuningData() => Data;

    public void LoadData(string path, Action<TuningData?>? onComplete) => onComplete?.Invoke(Data.Data.GetValueOrDefault(path));

    public bool SaveData(string path, TuningData tuningData)
    {
        Data.Data[path] = tuningData;
        SaveData();
        return true;
    }

    /// <summary>Empty for a car that is as it left the factory.</summary>
    public string GetSelectedBodyKit(string carId) => Data.SelectedBodyKits.TryGetValue(carId, out var kit) && kit != carId ? kit : "";

    public void SetSelectedBodyKit(string carId, string bodyKitId)
    {
        Data.SelectedBodyKits[carId] = bodyKitId;
        SaveData();
    }

    public bool TryGetSuspensionState(string? carId, [NotNullWhen(true)] out SuspensionTuningState? state)
    {
        state = null;
        return !string.IsNullOrEmpty(carId) && Data.SuspensionStates.TryGetValue(carId, out state);
    }

    /// <summary>Stores the object itself: hand in a clone of one that you go on changing.</summary>
    public void SaveSuspensionState(string? carId, SuspensionTuningState? state)
    {
        if (string.IsNullOrEmpty(carId) || state is null)
            return;

        Data.SuspensionStates[carId] = state;
        SaveData();
    }

    public void ResetSuspensionState(string? carId)
    {
        if (!string.IsNullOrEmpty(carId) && Data.SuspensionStates.Remove(carId))
            SaveData();
    }
}
