namespace Movaria.Game.Progress.Unlocks;

/// <inheritdoc/>
public sealed class UnlocksService : IUnlocksService
{
    private readonly OrderedDictionary<string, int> _unlockStarsById = [];
    private readonly HashSet<string> _unlockedByOtherWays = [];

    /// <summary>Of an id that comes twice the smaller requirement counts.</summary>
    public UnlocksService(IEnumerable<UnlockableEntry>? entries)
    {
        foreach (var (id, stars) in Named(entries))
            _unlockStarsById[id] = Math.Min(AtLeastOne(stars), _unlockStarsById.GetValueOrDefault(id, int.MaxValue));
    }

    public bool IsUnlocked(string? id, int currentStars) =>
        id is not null
        && (_unlockedByOtherWays.Contains(id) || (_unlockStarsById.TryGetValue(id, out int required) && AtLeastOne(currentStars) >= required));

    public int GetStarsRequired(string? id) => _unlockStarsById.GetValueOrDefault(id ?? "");

    public void UpdateValues(IEnumerable<UnlockableEntry>? entries)
    {
        foreach (var (id, stars) in Named(entries))
            _unlockStarsById[id] = AtLeastOne(stars);
    }

    public void SetAsUnlocked(string? id)
    {
        if (!string.IsNullOrWhiteSpace(id))
            _unlockedByOtherWays.Add(id);
    }

    public IReadOnlyList<string> GetUnlocksAtStars(int level) => IdsWhere(required => required == AtLeastOne(level));

    public IReadOnlyList<string> GetUnlockedIds(int stars) => IdsWhere(required => required <= AtLeastOne(stars));

    public (int Stars, IReadOnlyList<string> Ids)? GetNextUnlockAfter(int stars)
    {
        int next = _unlockStarsById.Values.Where(required => required > AtLeastOne(stars)).DefaultIfEmpty().Min();
        return next == 0 ? null : (next, GetUnlocksAtStars(next));
    }

    public IReadOnlyList<string> GetNewlyUnlockedBetween(int oldStars, int newStars)
    {
        int low = AtLeastOne(Math.Min(oldStars, newStars));
        int high = AtLeastOne(Math.Max(oldStars, newStars));
        return IdsWhere(required => low < required && required <= high);
    }

    private static int AtLeastOne(int stars) => Math.Max(1, stars);

    private static IEnumerable<UnlockableEntry> Named(IEnumerable<UnlockableEntry>? entries) =>
        entries?.Where(entry => !string.IsNullOrWhiteSpace(entry.Id)) ?? [];

    private List<string> IdsWhere(Func<int, bool> fits) => [.. _unlockStarsById.Where(entry => fits(entry.Value)).Select(entry => entry.Key)];
}
