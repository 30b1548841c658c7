namespace Movaria.Game.Rules;

/// <summary>What each good deed and each mistake is worth. Reporters name it by a key, which has an id for this run.</summary>
public sealed class RewardPenaltyManager : Manager<RewardPenaltyManager>
{
    public const string TableAddress = "rules/rewards";

    [Inject]
    private Assets _assets;
    private readonly Dictionary<string, int> _penaltiesToIndexes = [];
    private RewardPenaltyContainer _table = null!;

    /// <summary>-1 for a key that the table lacks; reports of it do nothing.</summary>
    public static int GetKey(string key) => Instance._penaltiesToIndexes.GetValueOrDefault(key, -1);

    public static string GetPenaltyStringId(int id) => Instance._table.Entries.ElementAtOrDefault(id)?.Key ?? "";

    public static int GetValue(int id) => Instance._table.Entries[id].Value;

    public static string GetCategory(int id) => Instance._table.Entries[id].Category;

    /// <summary>Seconds for which a report silences all of its category.</summary>
    public static int GetCooldown(int id) => Instance._table.Cooldowns.GetValueOrDefault(GetCategory(id));

    public void SetRewardPenaltyContainer(RewardPenaltyContainer container)
    {
        _table = container;
        _penaltiesToIndexes.Clear();
        foreach (var (id, entry) in container.Entries.Index())
            _penaltiesToIndexes.TryAdd(entry.Key, id);

        foreach (string key in Verdict.FindAll().Select(verdict => verdict.Key).Except(_penaltiesToIndexes.Keys))
            Log.Error($"PENALTY/REWARD SYSTEM: RewardPenaltyDictionary does not contain key: {key}");
        foreach (string category in container.Entries.Select(entry => entry.Category).Except(container.Cooldowns.Keys))
            Log.Error($"PENALTY/REWARD SYSTEM: CategoriesDictionary does not contain category: {category}");
    }

    protected override void OnCreated() => SetRewardPenaltyContainer(_assets.Get<RewardPenaltyContainer>(TableAddress));
}

/// <param name="Cooldowns">Seconds, by category.</param>
public sealed record RewardPenaltyContainer(List<RewardPenaltyContainer.Entry> Entries, Dictionary<string, int> Cooldowns)
{
    /// <param name="Value">Credits.</param>
    public sealed record Entry(string Key, int Value, string Category);
}
