using Movaria.Game.Economy;

namespace Movaria.Game.Rewards.Shop;

/// <param name="FeaturedCars">Those that the player has are left out.</param>
/// <param name="RandomBonusPrizes">What the gift on the main menu may pay.</param>
public sealed record ShopData(IReadOnlyList<ShopExchange> Exchanges, IReadOnlyList<string> FeaturedCars, IReadOnlyList<int> RandomBonusPrizes)
{
    public const string Address = "rewards/shop";

    /// <summary>0 if there are none.</summary>
    public int GetRandomBonusPrize() => RandomBonusPrizes.Count == 0 ? 0 : RandomBonusPrizes[Chance.Of("bonus prizes").Next(RandomBonusPrizes.Count)];
}

/// <summary>An amount of one currency, paid in the other.</summary>
public sealed record ShopExchange(string Id, CurrencyType Currency, int Amount);
