namespace Movaria.Game.Multiplayer.CarSales.Protocol;

/// <summary>When money changes hands in a sale.</summary>
internal static class MultiplayerCarSaleCurrencyTransfer
{
    public const string NotEnoughMoneyReasonPrefix = "Not enough money";

    private const string NoPrice = "Sale price must be positive.";

    public static bool CanBuyerAffordSale(int buyerSoftBalance, int salePrice) => salePrice > 0 && buyerSoftBalance >= salePrice;

    public static bool ShouldDebitBuyerAtCommit(
        bool importSucceeded,
        bool replacementSucceeded,
        int buyerSoftBalance,
        int salePrice,
        out string? reason
    )
    {
        reason =
            !importSucceeded ? "Vehicle import did not succeed."
            : !replacementSucceeded ? "Vehicle replacement did not succeed."
            : salePrice < 1 ? NoPrice
            : buyerSoftBalance < salePrice ? $"{NotEnoughMoneyReasonPrefix}. Required {salePrice}, balance {buyerSoftBalance}."
            : null;
        return reason is null;
    }

    public static bool ShouldCreditSellerAtCommit(bool ackAccepted, bool alreadyCredited, int salePrice, out string? reason)
    {
        reason =
            !ackAccepted ? "Sale acknowledgement was not accepted."
            : alreadyCredited ? "Seller already credited for this sale."
            : salePrice < 1 ? NoPrice
            : null;
        return reason is null;
    }
}
