namespace Movaria.Game.Progress.Unlocks;

public static class UnlockKeys
{
    public const string CAR_CATEGORY_VANS = "car_category_vans";
    public const string CAR_CATEGORY_TRUCKS = "car_category_trucks";
    public const string CAR_CATEGORY_BUSES = "car_category_buses";
}

public record struct UnlockableEntry(string Id, int UnlockStars);

/// <summary>How many stars open what, before the remote configuration has had its say.</summary>
public sealed record UnlockablesConfig(IReadOnlyList<UnlockableEntry> Entries)
{
    public const string Address = "progress/unlockables";
}
