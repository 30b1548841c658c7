using Movaria.Game.Economy;
using Movaria.Game.Livery.Documents;
using Movaria.Game.Livery.Layers;
using Movaria.Game.Menus;
using Movaria.Game.Menus.Popups;
using Movaria.Game.Online;
using Movaria.Game.Texts;

namespace Movaria.Game.LiveryStudio.Editing;

// A new layer is paid for when it is confirmed, in whatever way that happens. Nothing is ever paid back.
public sealed partial class LiveryCreator
{
    /// <summary>Asked for whatever adds letters to the car.</summary>
    private bool HasRoomFor(int letters) => LettersOf(layers.Layers) + letters <= LiverySaveData.MostLetters;

    /// <summary>
    /// Confirms the open change, if there is one. A new layer is bought; it goes if the player can't afford it or the car
    /// has no room for it.
    /// </summary>
    /// <returns>False if it went.</returns>
    public bool ConfirmWithEconomy()
    {
        var unpaid = layers.Open?.Unpaid;
        string? priceId = LiveryPricing.GetLayerPriceId(unpaid);
        // The letters of the new layer are counted already.
        if (unpaid is { IsTextLayer: true } && !HasRoomFor(0))
            TellThatTextIsFull();
        else if (LiveryPricing.GetDecalPrice(priceId) <= 0)
            layers.DeselectLayer();
        else if (GameEconomyManager.Instance.CanAffordITem(priceId))
            Buy(priceId!, layers.DeselectLayer);
        else
            Publish(Topics.UI.SHOW_NOT_ENOUGH_MONEY_POPUP, GameEconomyManager.Instance.GetPriceData(priceId).CurrencyType);

        // Still open, it wasn't bought.
        bool isKept = !PendingPlacement;
        layers.Drop();
        if (isKept && unpaid is not null)
            AnalyticsEventsHandler.LogLiveryDecalPlacedEvent(priceId ?? "unknown");
        return isKept;
    }

    /// <summary>
    /// Copies the selected layers, after a new one among them has been paid for. The copy of a single layer is paid for when
    /// it is confirmed, like any new layer. The copies of a group are paid for at once: either all of them are made or none.
    /// </summary>
    public void DuplicateWithCharge()
    {
        // A text of an earlier version may be set in a font that has none of its letters.
        DecalLayer[] sources = [.. Selected.Where(layer => !layer.Outline.IsEmpty)];
        if (sources.Length == 0 || !ConfirmWithEconomy())
            return;

        if (!layers.MultiSelectMode)
        {
            var copy = sources[0].Copy();
            // Right on top of its source nobody would see it.
            Place(copy, surface.Within(surface.SideOf(copy.UvPosition), copy.UvPosition + new Vector2(0.02f, -0.02f)));
            layers.Place(copy, above: sources[0]);
        }
        else if (LettersOf(sources) is > 0 and var letters && !HasRoomFor(letters))
            TellThatTextIsFull();
        else if (CanAffordCopies(sources))
        {
            layers.DuplicateLayers(sources);
            foreach (string priceId in Selected.Select(LiveryPricing.GetLayerPriceId).OfType<string>())
            {
                if (LiveryPricing.GetDecalPrice(priceId) > 0)
                    Buy(priceId);
            }
        }
    }

    private static int LettersOf(IEnumerable<DecalLayer> some) => some.Sum(layer => layer.Text?.Length ?? 0);

    private static void TellThatTextIsFull() =>
        UIManager.ShowPopup(
            PopupNames.OneButton,
            null,
            "LIVERY_TEXT_FULL",
            Localized.Text("LIVERY_TEXT_FULL_NOTE", NumberFormatter.Format(LiverySaveData.MostLetters)),
            "OK_BUTTON"
        );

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
}
