/*
 * Checks whether a balance covers a sale price; a price of zero or less is refused whatever the
 * balance.
 */
namespace Movaria.Game.Multiplayer.CarSales.Protocol;

/// <summary>Who can pay for a car.</summary>
internal static class MultiplayerCarSaleCurrencyTransfer
{
    public static bool CanBuyerAffordSale(int buyerSoftBalance, int salePrice) => salePrice > 0 && buyerSoftBalance >= salePrice;

    /// <param name="reason">For the seller's log.</param>
    public static bool ShouldDebitBuyerAtCommit(int buyerSoftBalance, int salePrice, out string? reason)
    {
        // The reason doubles as the verdict: null means that the buyer can be debited.
        reason = CanBuyerAffordSale(buyerSoftBalance, salePrice) ? null : $"Not enough money. Required {salePrice}, balance {buyerSoftBalance}.";
        return reason is null;
    }
}
