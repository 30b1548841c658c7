namespace Movaria.Game.Multiplayer.CarSales.Protocol;

/// <summary>One sale between two players. Two keys are the same sale only if all four values agree.</summary>
/// <param name="TransactionId">Made by the seller; letter case counts.</param>
internal readonly record struct CarSaleTransactionKey(string? TransactionId, int SellerPlayerId, int BuyerPlayerId, int SalePrice)
{
    public bool IsComplete => !string.IsNullOrWhiteSpace(TransactionId) && SellerPlayerId > 0 && BuyerPlayerId > 0 && SalePrice > 0;
}
