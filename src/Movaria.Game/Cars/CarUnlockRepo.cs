using Movaria.Game.Economy;

namespace Movaria.Game.Cars;

/// <summary>What it costs to borrow a car of a category, and for how long.</summary>
public sealed record CarUnlockRepo(IReadOnlyList<UnlockData> UnlockDataList)
{
    /// <summary>The first entry of that category, if there is one.</summary>
    public UnlockData? GetUnlockData(CarCategory carCategory) => UnlockDataList.FirstOrDefault(data => data.CarCategory == carCategory);
}

public sealed record UnlockData(CarCategory CarCategory, int Minutes, ItemPriceData ItemPriceData);
