using System.Diagnostics.CodeAnalysis;

namespace Movaria.Game.Lessons.Running;

/// <summary>The named values that travel with a mission. A value is found by its key and the type it was set as.</summary>
public sealed class MissionDataPipeline
{
    private readonly Dictionary<(Type Type, string Id), object?> _missionData = [];

    public void SetData<T>(string id, T data)
    {
        if (string.IsNullOrEmpty(id))
            GameHost.Current.Log.Error("The id should not be null or empty!");
        else
            _missionData[(typeof(T), id)] = data;
    }

    public bool HasData<T>(string id) => _missionData.ContainsKey((typeof(T), id));

    public bool GetData<T>(string id, [MaybeNullWhen(false)] out T data)
    {
        bool isThere = _missionData.TryGetValue((typeof(T), id), out var value);
        data = isThere ? (T)value! : default;
        return isThere;
    }

    public T GetDataOrDefault<T>(string id, T defaultValue) => GetData<T>(id, out var data) ? data : defaultValue;

    /// <summary>For what must be there: it says what is missing.</summary>
    public T GetRequired<T>(string id) =>
        GetData<T>(id, out var data) ? data : throw new KeyNotFoundException($"The mission has no {typeof(T).Name} \"{id}\"");

    public bool RemoveData<T>(string id) => _missionData.Remove((typeof(T), id));

    public void ClearAllData() => _missionData.Clear();
}
