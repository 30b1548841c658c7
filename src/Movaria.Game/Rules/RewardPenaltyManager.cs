namespace Movaria.Game.Rules;

/// <summary>What each good deed and each mistake is worth. Reporters name it by a key, which has an id for this run.</summary>
public sealed class RewardPenaltyManager : Manager<RewardPenaltyManager>
{
    [Inject]
    private Assets _assets;
    private RewardPenaltyContainer _table = null!;

    /// <summary>-1 for a key that the table lacks; reports of it do nothing.</summary>
    public static int GetKey(string key) => Instance._table.Entries.FindIndex(entry => entry.Key == key);

    public static string GetPenaltyStringId(int id) => Instance._table.Entries.ElementAtOrDefault(id)?.Key ?? "";

    public static int GetValue(int id) => Instance._table.Entries[id].Value;

    public static string GetCategory(int id) => Instance._table.Entries[id].Category;

    /// <summary>Seconds for which a report silences all of its category.</summary>
    public static int GetCooldown(int id) => Instance._table.Cooldowns.GetValueOrDefault(GetCategory(id));

    protected override void OnCreated() => _table = _assets.Get<RewardPenaltyContainer>("rules/rewards");

    private sealed record RewardPenaltyContainer(List<Entry> Entries, Dictionary<string, int> Cooldowns);

    private sealed record Entry(string Key, int Value, string Category);
}
