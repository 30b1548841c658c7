using Movaria.Game.Economy;

namespace Movaria.Game.Cars;

/// <summary>
/// What it costs to borrow a car of a category, and for how long. The game sells its cars; this is the price list of a
/// garage that also lends them.
/// </summary>
public sealed record CarUnlockRepo(IReadOnlyList<UnlockData> UnlockDataList)
{
    /// <summary>The first entry of that category, if there is one.</summary>
    public UnlockData? GetUnlockData(CarCategory carCategory) => UnlockDataList.FirstOrDefault(data => data.CarCategory == carCategory);
}

/// <summary>One line of a <see cref="CarUnlockRepo"/>.</summary>
public sealed record UnlockData(CarCategory CarCategory, int Minutes, ItemPriceData ItemPriceData);
