using Movaria.Game.Saving;

namespace Movaria.Game.Economy;

/// <summary>The only owner of the player's money, coins and vouchers.</summary>
public sealed class GameEconomyManager : Manager<GameEconomyManager>
{
    /// <summary>So many pay for an upgrade or a part, whatever it costs.</summary>
    public const int VouchersPerUpgrade = 3;

    private const int Fortune = 100_000_000;

    [Inject]
    private PersistentDataManager _saves;

    [Inject]
    private ItemPriceRepo _prices;

    [Inject]
    private Assets _assets;

    [Inject]
    private Preferences _preferences;

    private EconomyData _data = new() { Money = 0, Coins = 0 };

    public enum TransactionFailReason
    {
        NotEnoughMoney,
        NotEnoughCoins,
        ItemNotFound,
    }

    public ItemPriceRepo ItemPriceRepo => _prices;

    private EconomyParametersAssetObject Parameters => _assets.Get<EconomyParametersAssetObject>(EconomyParametersAssetObject.Address);

    public void SetData(EconomyData data) => _data = data;

    public int GetMoney() => _data.Money;

    public int GetCoins() => _data.Coins;

    public int GetBalance(CurrencyType currency) => currency == CurrencyType.Hard ? _data.Coins : _data.Money;

    /// <summary>Only marks the record; the other changes of a balance flush as well.</summary>
    public void SetMoney(int amount)
    {
        _data.Money = amount;
        _saves.SaveData<EconomyData>();
    }

    public void AddMoney(int amount)
    {
        Change(ref _data.Money, amount);
        Publish(Topics.Economy.SOFT_CURRENCY_EARNED, amount);
    }

    public void RemoveMoney(int amount) => Change(ref _data.Money, -(long)amount);

    public void AddCoins(int amount) => Change(ref _data.Coins, amount);

    public void RemoveCoins(int amount) => Change(ref _data.Coins, -(long)amount);

    // Earlier versions kept it among the preferences.
    public bool HasTakenGift(string gift) => _data.Gifts.Contains(gift) || _preferences.Get(gift, 0) != 0;

    /// <summary>For what each player gets once. Pay in the same frame.</summary>
    /// <returns>False if he has had it.</returns>
    public bool TakeGift(string gift)
    {
        if (HasTakenGift(gift))
            return false;

        _data.Gifts.Add(gift);
        _saves.SaveData<EconomyData>();
        return true;
    }

    /// <inheritdoc cref="ItemPriceRepo.GetItemPrice"/>
    public ItemPriceData GetPriceData(string? id) => _prices.GetItemPrice(id);

    public CurrencyType? GetCurrencyType(string? id) => _prices.HasItemPrice(id) ? GetPriceData(id).CurrencyType : null;

    public bool CanAffordITem(string? id) =>
        GetCurrencyType(id) is CurrencyType.Soft or CurrencyType.Hard
        && GetPriceData(id) is var item
        && item.Price <= (double)GetBalance(item.CurrencyType);

    /// <summary>
    /// Takes the price, then lets <paramref name="onSuccess"/> hand over the goods. Do that at once, not frames
    /// later: only then are both saved in one write. If it throws, the price is given back.
    /// </summary>
    /// <returns>Whether the player has it. Sounds and the like belong behind that, where they can't undo the purchase.</returns>
    public bool BuyItem(
        string id,
        Action? onSuccess = null,
        Action<TransactionFailReason>? onFail = null,
        string? spendSinkDefinitionOverride = null,
        string? spendCategoryOverride = null,
        string? spendSubcategoryOverride = null,
        string? spendItemOverride = null
    )
    {
        if (!CanAffordITem(id))
        {
            onFail?.Invoke(WhyNot(id));
            return false;
        }

        var item = GetPriceData(id);
        int amount = (int)item.Price;
        bool isSoft = item.CurrencyType == CurrencyType.Soft;
        Change(ref isSoft ? ref _data.Money : ref _data.Coins, -amount);
        try
        {
            onSuccess?.Invoke();
        }
        catch (Exception exception)
        {
            Change(ref isSoft ? ref _data.Money : ref _data.Coins, amount);
            Log.Error(exception, $"\"{id}\" could not be handed over; its price was given back");
            return false;
        }

        Publish(
            Topics.Economy.ITEM_BOUGHT,
            new(
                spendItemOverride ?? id,
                item.CurrencyType,
                amount,
                spendSinkDefinitionOverride,
                spendCategoryOverride ?? ItemPriceRepo.GetItemCategory(item),
                spendSubcategoryOverride ?? ItemPriceRepo.GetItemSubCategory(item)
            )
        );
        return true;
    }

    public void AddVoucher()
    {
        _data.Vouchers.Add(new Voucher());
        _saves.SaveData<EconomyData>();
    }

    public int GetVoucherCount() => _data.Vouchers.Count;

    public bool HasEnoughVouchers => _data.Vouchers.Count >= VouchersPerUpgrade;

    /// <summary>Takes the three oldest, if there are so many.</summary>
    public void SpendVouchers()
    {
        if (!HasEnoughVouchers)
            return;

        _data.Vouchers.RemoveRange(0, VouchersPerUpgrade);
        _saves.SaveData<EconomyData>();
    }

    public int GetTotalSoftCurrencyGoal() => Parameters.TotalSoftCurrencyGoal;

    public float GetTwoStarRaceTrackTimeMultiplier() => Parameters.RaceTrack2StarsTimeMultiplier;

    public float GetOneStarRaceTrackTimeMultiplier() => Parameters.RaceTrack1StarTimeMultiplier;

    public float GetTwoStarRaceTrackMoneyMultiplier() => Parameters.RaceTrack2StarsMoneyMultiplier;

    public float GetOneStarRaceTrackMoneyMultiplier() => Parameters.RaceTrack1StarMoneyMultiplier;

    /// <summary>For developers: a player without means.</summary>
    public void ResetCurrencies() => SetBalances(0);

    /// <summary>For developers: a player who can buy everything.</summary>
    public void AddCurrency() => SetBalances(Fortune);

    protected override void OnCreated() => _saves.GetDataHandler<EconomyDataHandler>().HandTo(SetData, UntilDestroyed);

    private TransactionFailReason WhyNot(string id) =>
        GetCurrencyType(id) switch
        {
            null => TransactionFailReason.ItemNotFound,
            CurrencyType.Soft => TransactionFailReason.NotEnoughMoney,
            _ => TransactionFailReason.NotEnoughCoins,
        };

    private void Change(ref int balance, long by)
    {
        balance = (int)Math.Clamp(balance + by, 0, int.MaxValue);
        _saves.GetDataHandler<EconomyDataHandler>().SaveAndFlush();
    }

    private void SetBalances(int amount)
    {
        _data.Money = _data.Coins = amount;
        _saves.GetDataHandler<EconomyDataHandler>().SaveAndFlush();
    }
}
