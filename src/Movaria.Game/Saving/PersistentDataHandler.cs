namespace Movaria.Game.Saving;

/// <summary>Adapts one record to the feature that uses it. Handlers are found by being there.</summary>
public abstract class PersistentDataHandler
{
    public PersistentDataManager DataManager { get; internal set; } = null!;

    /// <summary>The records have been replaced, by an import or because all were deleted.</summary>
    protected internal abstract void OnCloudDataLoaded();
}

/// <inheritdoc/>
public abstract class PersistentDataHandler<T> : PersistentDataHandler
    where T : class, IPersistentData
{
    private readonly List<(Action<T> Take, CancellationToken Until)> _receivers = [];

    /// <summary>The record as it is now. Don't keep it; to hold one, use <see cref="HandTo"/>.</summary>
    public T Data => DataManager.GetData<T>();

    /// <summary>Gives the record to a manager: now, and again whenever it is replaced.</summary>
    public void HandTo(Action<T> take, CancellationToken until)
    {
        _receivers.Add((take, until));
        take(Data);
    }

    /// <summary>Marks the record; the next flush writes it.</summary>
    public void SaveData() => DataManager.SaveData<T>();

    public void SaveAndFlush()
    {
        SaveData();
        DataManager.SaveData();
    }

    protected internal override void OnCloudDataLoaded()
    {
        _receivers.RemoveAll(receiver => receiver.Until.IsCancellationRequested);
        foreach (var (take, _) in _receivers.ToArray())
        {
            try
            {
                take(Data);
            }
            catch (Exception exception)
            {
                GameHost.Current.Log.Error(exception, $"{typeof(T).Name} could not be handed over");
            }
        }
    }
}
