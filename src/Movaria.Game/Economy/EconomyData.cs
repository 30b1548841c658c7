using System.ComponentModel.DataAnnotations;
using Movaria.Game.Saving;

namespace Movaria.Game.Economy;

public sealed class EconomyData : IPersistentData
{
    [Range(0, int.MaxValue)]
    public int Money = 10_000;

    [Range(0, int.MaxValue)]
    public int Coins = 20;

    /// <summary>The oldest first.</summary>
    public List<Voucher> Vouchers = [];
}

public sealed class Voucher
{
    public string? RewardId;
}

public sealed class EconomyDataHandler : PersistentDataHandler<EconomyData>;
