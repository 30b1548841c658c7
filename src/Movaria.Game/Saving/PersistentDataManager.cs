using Movaria.Game.Saving.Storage;

namespace Movaria.Game.Saving;

/// <summary>
/// The one way to the player's records. Change a record in memory, mark it, and flush when it matters: whatever is
/// marked at the end of a frame with a flush reaches the disk together or not at all.
/// </summary>
public sealed class PersistentDataManager
{
    private readonly SaveManager _saveManager;
    private readonly Dictionary<Type, PersistentDataHandler> _persistentDataHandlers = [];

    public PersistentDataManager(SaveManager saveManager)
    {
        _saveManager = saveManager;
        foreach (var handler in Feature.FindAll<PersistentDataHandler>(GetType().Assembly))
        {
            handler.DataManager = this;
            _persistentDataHandlers.Add(handler.GetType(), handler);
            saveManager.RecordsReplaced += handler.OnCloudDataLoaded;
        }
    }

    public static PersistentDataManager Instance => GameHost.Current.Get<PersistentDataManager>();

    /// <summary>All records by the name of their type. They are read when first asked for.</summary>
    public IReadOnlyDictionary<string, IPersistentData> Data => _saveManager.Data;

    public T GetDataHandler<T>()
        where T : PersistentDataHandler => (T)_persistentDataHandlers[typeof(T)];

    public T GetData<T>()
        where T : class, IPersistentData => (T)Data[SaveManager.Key<T>.Name];

    /// <summary>How the record's file was found at this start.</summary>
    public FileCondition ConditionOf<T>()
        where T : IPersistentData => _saveManager.ConditionOf(typeof(T));

    /// <summary>Whether the record had a file at this start, even a damaged one.</summary>
    public bool HadFile<T>()
        where T : IPersistentData => ConditionOf<T>() != FileCondition.Missing;

    /// <inheritdoc cref="SaveManager.SaveData{T}"/>
    public void SaveData<T>()
        where T : IPersistentData => _saveManager.SaveData<T>();

    /// <inheritdoc cref="SaveManager.SaveData()"/>
    public void SaveData() => _saveManager.SaveData();

    /// <inheritdoc cref="SaveManager.SaveData(Action)"/>
    public void SaveData(Action written) => _saveManager.SaveData(written);

    /// <inheritdoc cref="SaveManager.GetCloudData"/>
    public string GetCloudData() => _saveManager.GetCloudData();

    /// <inheritdoc cref="SaveManager.WriteCloudData"/>
    public Func<CloudCopy> WriteCloudData(int longest) => _saveManager.WriteCloudData(longest);

    /// <inheritdoc cref="SaveManager.RecordsIn"/>
    public IReadOnlyList<IPersistentData> RecordsIn(string document) => _saveManager.RecordsIn(document);

    /// <inheritdoc cref="SaveManager.LoadCloudData"/>
    public void LoadCloudData(string document) => _saveManager.LoadCloudData(document);

    /// <inheritdoc cref="SaveManager.ReadCloudData"/>
    public Action ReadCloudData(string document) => _saveManager.ReadCloudData(document);

    /// <inheritdoc cref="SaveManager.DeleteAllData"/>
    public bool DeleteAllData() => _saveManager.DeleteAllData();
}
