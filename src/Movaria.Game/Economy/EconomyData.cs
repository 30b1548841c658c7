using System.ComponentModel.DataAnnotations;
using Movaria.Game.Saving;

namespace Movaria.Game.Economy;

public sealed class EconomyData : IPersistentData
{
    [Range(0, int.MaxValue)]
    public int Money = 10_000;

    [Range(0, int.MaxValue)]
    public int Coins = 20;

    /// <summary>What each player gets once, and this one has had. Beside the money, so that both are saved and loaded together.</summary>
    public HashSet<string> Gifts = [];

    /// <summary>The oldest first.</summary>
    public List<Voucher> Vouchers = [];
}

public sealed class Voucher
{
    public string? RewardId;
}

public sealed class EconomyDataHandler : PersistentDataHandler<EconomyData>;
