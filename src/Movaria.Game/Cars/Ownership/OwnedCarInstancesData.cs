using System.ComponentModel.DataAnnotations;
using System.Diagnostics.CodeAnalysis;
using Movaria.Game.Saving;

namespace Movaria.Game.Cars.Ownership;

public sealed class OwnedCarInstancesData : IPersistentData
{
    public Dictionary<string, OwnedCarInstanceData> Instances = [];
}

/// <summary>A copy of a catalogue car with an identity and saves of its own.</summary>
public sealed class OwnedCarInstanceData
{
    public string instanceId = "";
    public string baseCarId = "";

    /// <summary>The id of the car or of one of its body kits.</summary>
    public string lockedVariationId = "";

    public string displayName = "";
    public bool bodyKitLocked;
    public bool isEditable;

    /// <summary>How it came to the player.</summary>
    public string source = "";

    /// <summary>Unix seconds.</summary>
    [Range(0, 1e11)]
    public long acquiredAt;

    public string liveryProjectId = "";
}

public sealed class OwnedCarInstancesDataHandler : PersistentDataHandler<OwnedCarInstancesData>
{
    public bool TryGet(string? instanceId, [NotNullWhen(true)] out OwnedCarInstanceData? instance)
    {
        instance = null;
        return !string.IsNullOrEmpty(instanceId) && Data.Instances.TryGetValue(instanceId, out instance);
    }

    public bool HasInstance(string? instanceId) => TryGet(instanceId, out _);

    /// <summary>A live view: it shows later changes.</summary>
    public IReadOnlyCollection<OwnedCarInstanceData> GetAll() => Data.Instances.Values;

    public void AddOrReplace(OwnedCarInstanceData? data, bool save = true)
    {
        if (string.IsNullOrEmpty(data?.instanceId))
            return;

        Data.Instances[data.instanceId] = data;
        if (save)
            SaveAndFlush();
    }

    public void Remove(string? instanceId, bool save = true)
    {
        if (string.IsNullOrEmpty(instanceId))
            return;

        Data.Instances.Remove(instanceId);
        if (save)
            SaveAndFlush();
    }
}
