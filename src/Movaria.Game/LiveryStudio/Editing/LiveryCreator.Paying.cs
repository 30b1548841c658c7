using Movaria.Game.Economy;
using Movaria.Game.Livery.Layers;
using Movaria.Game.Online;

namespace Movaria.Game.LiveryStudio.Editing;

// A new layer is paid for when it is confirmed, in whatever way that happens. Nothing is ever paid back.
public sealed partial class LiveryCreator
{
    /// <summary>Ends what is open, if anything is: a new layer is bought, or goes if the player can't afford it.</summary>
    /// <returns>False if it went.</returns>
    public bool ConfirmWithEconomy()
    {
        if (!IsNewLayerPlacement)
        {
            ConfirmPlacement();
            return true;
        }

        string? priceId = LiveryPricing.GetLayerPriceId(layers.SelectedLayer);
        if (LiveryPricing.GetDecalPrice(priceId) <= 0)
        {
            Keep(priceId);
            return true;
        }

        var economy = GameEconomyManager.Instance;
        if (economy.CanAffordITem(priceId))
            Buy(priceId!, () => Keep(priceId));
        else
            Publish(Topics.UI.SHOW_NOT_ENOUGH_MONEY_POPUP, economy.GetPriceData(priceId).CurrencyType);

        // Still open, it wasn't bought.
        if (!PendingPlacement)
            return true;

        CancelPlacement();
        return false;
    }

    /// <summary>The original is paid for first.</summary>
    public void DuplicateWithCharge()
    {
        if (!IsNewLayerPlacement)
        {
            DuplicateSelectedLayer();
            return;
        }

        var source = layers.SelectedLayer;
        if (ConfirmWithEconomy())
            DuplicateLayerFromSource(source);
    }

    private static void Buy(string priceId, Action? onBought = null) =>
        GameEconomyManager.Instance.BuyItem(
            priceId,
            onBought,
            null,
            AnalyticsKeywords.Livery.SPEND_SINK,
            AnalyticsKeywords.Livery.SPEND_CATEGORY,
            AnalyticsKeywords.Livery.SPEND_SUBCATEGORY
        );

    /// <summary>Whether the player has the money for copies of all these layers; otherwise he is told.</summary>
    private bool CanAffordCopies(IEnumerable<DecalLayer> sources)
    {
        var economy = GameEconomyManager.Instance;
        foreach (
            var prices in sources.Select(layer => economy.GetPriceData(LiveryPricing.GetLayerPriceId(layer))).GroupBy(price => price.CurrencyType)
        )
        {
            if (prices.Sum(price => (int)price.Price) <= economy.GetBalance(prices.Key))
                continue;
            Publish(Topics.UI.SHOW_NOT_ENOUGH_MONEY_POPUP, prices.Key);
            return false;
        }

        return true;
    }

    private void Keep(string? priceId)
    {
        ConfirmPlacement();
        AnalyticsEventsHandler.LogLiveryDecalPlacedEvent(priceId ?? "unknown");
    }
}
