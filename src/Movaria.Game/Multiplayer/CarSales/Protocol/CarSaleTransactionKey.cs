namespace Movaria.Game.Multiplayer.CarSales.Protocol;

/// <summary>One sale between two players. Two keys are the same sale only if all four values agree.</summary>
/// <param name="TransactionId">Made by the seller; letter case counts.</param>
internal readonly record struct CarSaleTransactionKey(string? TransactionId, int SellerPlayerId, int BuyerPlayerId, int SalePrice)
{
    /// <summary>Longer than any real id. The buyer keeps the id in his records for ever, so a forged one must not be long.</summary>
    private const int LongestId = 100;

    public bool IsComplete =>
        !string.IsNullOrWhiteSpace(TransactionId) && TransactionId.Length <= LongestId && SellerPlayerId > 0 && BuyerPlayerId > 0 && SalePrice > 0;
}
