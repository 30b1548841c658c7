namespace Movaria.Game.Economy;

/// <summary>The running offers of <c>content/economy/offers.json</c>: the garage strikes a car's former price through beside its present one.</summary>
public sealed record OfferDiscountStates(IReadOnlyList<DiscountInfo> StrokePosRotList)
{
    /// <summary>Null without an offer.</summary>
    public float? FormerPriceOf(string vehicleId) =>
        StrokePosRotList.FirstOrDefault(offer => offer.CarIdWithPriceOffer == vehicleId)?.BeforeOfferPrice;
}

public sealed record DiscountInfo(string CarIdWithPriceOffer, float BeforeOfferPrice);
