namespace Movaria.Game.Progress.Unlocks;

public static class UnlockKeys
{
    public const string CAR_CATEGORY_VANS = "car_category_vans";
    public const string CAR_CATEGORY_TRUCKS = "car_category_trucks";
    public const string CAR_CATEGORY_BUSES = "car_category_buses";
}

public record struct UnlockableEntry(string Id, int UnlockStars)
{
    /// <summary>What it took before <see cref="ProgressData.openedBefore"/> was noted; 0 if it is newer.</summary>
    public int FormerStars { get; init; }
}

/// <summary>How many stars open what, before the remote configuration has had its say.</summary>
public sealed record UnlockablesConfig(IReadOnlyList<UnlockableEntry> Entries)
{
    public const string Address = "progress/unlockables";

    /// <summary>-1 for an id without an entry.</summary>
    public int GetUnlockLevel(string? id) =>
        !string.IsNullOrWhiteSpace(id) && Entries.Any(entry => entry.Id == id) ? Math.Max(1, Entries.First(entry => entry.Id == id).UnlockStars) : -1;

    public IReadOnlyList<string> GetUnlockedIds(int level) =>
        [.. Entries.Where(entry => entry.UnlockStars <= Math.Max(1, level) && !string.IsNullOrEmpty(entry.Id)).Select(entry => entry.Id).Distinct()];
}
