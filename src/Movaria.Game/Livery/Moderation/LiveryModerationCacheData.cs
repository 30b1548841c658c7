using Movaria.Game.Saving;

namespace Movaria.Game.Livery.Moderation;

/// <summary>What the back end has decided, by the fingerprints of livery and picture. It says nothing on another machine.</summary>
public sealed class LiveryModerationCacheData : ILocalData
{
    public Dictionary<string, LiveryModerationEntry> Entries = [];
}

public sealed record LiveryModerationEntry(string Status, string? DecisionId);

public sealed class LiveryModerationCacheDataHandler : PersistentDataHandler<LiveryModerationCacheData>
{
    public LiveryModerationResult? Find(string key) =>
        Data.Entries.GetValueOrDefault(key) is { } entry
        && new LiveryModerationResult(entry.Status, entry.DecisionId) is { IsUnavailable: false } known
            ? known
            : null;

    public void StoreEntry(string key, LiveryModerationResult result)
    {
        Data.Entries[key] = new LiveryModerationEntry(result.Status!, result.DecisionId);
        SaveAndFlush();
    }
}
