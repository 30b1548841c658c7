namespace Movaria.Game.Multiplayer.CarSales.Protocol;

/// <summary>One sale between two players. Two keys are the same sale only if all four values agree.</summary>
/// <param name="TransactionId">Made by the seller; letter case counts.</param>
internal readonly record struct CarSaleTransactionKey(string? TransactionId, int SellerPlayerId, int BuyerPlayerId, int SalePrice)
{
    public bool IsComplete => FaultOf(TransactionId, SellerPlayerId, BuyerPlayerId, SalePrice) is null;

    /// <summary>The key is empty if anything is missing; <paramref name="reason"/> then says what.</summary>
    public static bool TryCreate(
        string? transactionId,
        int sellerPlayerId,
        int buyerPlayerId,
        int salePrice,
        out CarSaleTransactionKey key,
        out string? reason
    )
    {
        reason = FaultOf(transactionId, sellerPlayerId, buyerPlayerId, salePrice);
        key = reason is null ? new(transactionId, sellerPlayerId, buyerPlayerId, salePrice) : default;
        return reason is null;
    }

    public static CarSaleTransactionKey OrDefault(string? transactionId, int sellerPlayerId, int buyerPlayerId, int salePrice) =>
        TryCreate(transactionId, sellerPlayerId, buyerPlayerId, salePrice, out var key, out _) ? key : default;

    public bool Matches(string? transactionId, int sellerPlayerId, int buyerPlayerId, int salePrice) =>
        IsComplete && this == new CarSaleTransactionKey(transactionId, sellerPlayerId, buyerPlayerId, salePrice);

    private static string? FaultOf(string? transactionId, int sellerPlayerId, int buyerPlayerId, int salePrice) =>
        string.IsNullOrWhiteSpace(transactionId) ? "Missing transaction id."
        : sellerPlayerId < 1 ? "Missing seller player id."
        : buyerPlayerId < 1 ? "Missing buyer player id."
        : salePrice < 1 ? "Missing positive sale price."
        : null;
}
