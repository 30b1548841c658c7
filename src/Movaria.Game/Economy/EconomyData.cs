using Movaria.Game.Saving;

namespace Movaria.Game.Economy;

public sealed class EconomyData : IPersistentData
{
    public int Money = 10_000;
    public int Coins = 20;

    /// <summary>The oldest first.</summary>
    public List<Voucher> Vouchers = [];
}

public sealed class Voucher
{
    public string? RewardId;
}

public sealed class EconomyDataHandler : PersistentDataHandler<EconomyData>;
