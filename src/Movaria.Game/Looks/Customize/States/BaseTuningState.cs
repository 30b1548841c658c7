using Movaria.Game.Audio;
using Movaria.Game.Cars.Ownership;
using Movaria.Game.Economy;
using Movaria.Game.Saving;

namespace Movaria.Game.Looks.Customize.States;

/// <summary>What all categories share: the offer for what is being tried on, and selecting or buying it.</summary>
public abstract class BaseTuningState(TuningStateContext context, string anchorId) : MessagingBase(context.Messenger)
{
    protected TuningStateContext Context => context;

    protected CustomizeView View => context.View;

    protected BaseCustomizableVehicle Vehicle { get; } = context.Vehicle;

    protected string AnchorId => anchorId;

    protected abstract AudioElementID Sound { get; }

    /// <summary>Whether vouchers pay as well. They do for what stays the player's, not for each new coat of paint.</summary>
    protected virtual bool TakesVouchers => false;

    public abstract void OnStateEnter();

    /// <summary>The car wears its saved look again by now.</summary>
    public virtual void OnStateExit()
    {
        UnsubscribeAll();
        View.HideOffer();
    }

    protected void Offer(string itemId, bool isOwned)
    {
        var economy = GameEconomyManager.Instance;
        View.Parts.Refresh();
        View.VoucherButton.Visible = false;
        if (!CanKeep())
        {
            View.HideOffer();
        }
        else if (isOwned)
        {
            View.TuningButton.OfferSelect(() => OnSelectPressed(itemId));
        }
        else if (economy.GetCurrencyType(itemId) is CurrencyType.Soft or CurrencyType.Hard)
        {
            View.TuningButton.OfferBuy(economy.GetPriceData(itemId), () => OnBuyPressed(itemId));
            View.VoucherButton.RefreshButton(TakesVouchers && economy.HasEnoughVouchers, () => OnVoucherBuyPressed(itemId));
        }
        else
        {
            View.HideOffer();
            context.Log.Warning($"Item price data for {itemId} is null!");
        }

        View.ResetButton.Visible = View.TuningButton.Visible;
    }

    protected void OfferNothing()
    {
        View.HideOffer();
        View.Parts.Refresh();
    }

    /// <summary>Asked before any money is taken: a car whose looks are not saved would lose what was bought for it.</summary>
    protected virtual bool CanKeep() => Vehicle.IsAlive && Vehicle.GetTuningPresetId() is not null;

    /// <summary>Makes what is shown the car's saved look.</summary>
    protected virtual void Keep(string itemId) => Vehicle.SaveCurrentTuningAsDefault(ignoreOwnedCarParts: true);

    /// <summary>Hands over the goods, in the frame in which they are paid for.</summary>
    protected virtual void OnBuySuccess(string itemId) => InventoryManager.Instance.AddCarPartToInventory(Vehicle.PartsKey, itemId);

    protected virtual void AnnouncePurchase(string itemId)
    {
        Publish(Topics.CharacterGarageAnimation.NEW_CAR_CUSTOMIZATION_PART_BOUGHT);
        Publish(Topics.Customization.CAR_PART_BOUGHT, (anchorId, itemId));
    }

    protected virtual void AnnounceSelection(string itemId)
    {
        Publish(Topics.Customization.CAR_PART_SELECTED, (anchorId, itemId));
        PlaySound();
    }

    /// <summary>Called after a purchase or a selection has been saved.</summary>
    protected virtual void OnKept(string itemId) { }

    private void OnSelectPressed(string itemId)
    {
        if (!CanKeep())
            return;

        Keep(itemId);
        Publish(Topics.CharacterGarageAnimation.NEW_CAR_CUSTOMIZATION_PART_SELECTED);
        AnnounceSelection(itemId);
        Finish(itemId);
    }

    private void OnBuyPressed(string itemId)
    {
        var economy = GameEconomyManager.Instance;
        if (!economy.CanAffordITem(itemId))
        {
            Publish(Topics.UI.SHOW_NOT_ENOUGH_MONEY_POPUP, economy.GetPriceData(itemId).CurrencyType);
            return;
        }

        if (!CanKeep())
            return;

        if (economy.BuyItem(itemId, HandOver))
            OnBought(itemId);

        void HandOver()
        {
            OnBuySuccess(itemId);
            Keep(itemId);
        }
    }

    private void OnVoucherBuyPressed(string itemId)
    {
        if (!GameEconomyManager.Instance.HasEnoughVouchers || !CanKeep())
            return;

        OnBuySuccess(itemId);
        Keep(itemId);
        GameEconomyManager.Instance.SpendVouchers();
        OnBought(itemId);
    }

    private void OnBought(string itemId)
    {
        AnnouncePurchase(itemId);
        PlaySound();
        Finish(itemId);
    }

    private void Finish(string itemId)
    {
        PersistentDataManager.Instance.SaveData();
        TakenOffNote.Remove();
        OfferNothing();
        OnKept(itemId);
    }

    private void PlaySound() => AudioManager.InstanceOrNull?.Play(Sound);
}
