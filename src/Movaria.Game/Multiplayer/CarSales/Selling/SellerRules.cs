using Movaria.Session.Wire;

namespace Movaria.Game.Multiplayer.CarSales.Selling;

/// <summary>How the messages of a sale are headed, and where the seller's next car stands.</summary>
internal static class SellerRules
{
    /// <summary>Metres between the seller's next car and any other.</summary>
    public const float SELLER_FALLBACK_MINIMUM_VEHICLE_SEPARATION = 4;

    /// <summary>The first of the four numbers that head the messages of sales.</summary>
    public const int CarTrading = 3;

    private const float Away = SELLER_FALLBACK_MINIMUM_VEHICLE_SEPARATION + 1;

    private const int PurchasePayload = 1,
        PurchaseAck = 2;

    public static DataKey CreatePurchasePayloadReliableKey(PlayerId seller, int payloadNonce) =>
        new(CarTrading, PurchasePayload, seller.Number, payloadNonce);

    public static DataKey CreatePurchaseAckReliableKey(PlayerId seller, int payloadNonce) =>
        new(CarTrading, PurchaseAck, seller.Number, payloadNonce);

    public static bool IsPurchasePayloadReliableKey(DataKey key) => key is { A: CarTrading, B: PurchasePayload };

    public static bool IsPurchaseAckReliableKey(DataKey key) => key is { A: CarTrading, B: PurchaseAck };

    /// <summary>
    /// Where the seller's next car stands: on the first free side of the sold one, by its own axes, or beside it if there is
    /// none.
    /// </summary>
    public static Pose ResolveFallbackSpawn(Pose soldCar, Func<Vector3, bool> isOccupied)
    {
        ReadOnlySpan<Vector3> sides =
        [
            new(Away, 0, 0),
            new(-Away, 0, 0),
            new(0, 0, -Away),
            new(0, 0, Away),
            new(Away, 0, -Away),
            new(-Away, 0, -Away),
            new(Away, 0, Away),
            new(-Away, 0, Away),
        ];
        foreach (var side in sides)
        {
            var place = soldCar.Position + Vector3.Transform(side, soldCar.Rotation);
            if (!isOccupied(place))
                return soldCar with { Position = place };
        }

        return soldCar with
        {
            Position = soldCar.Position + Vector3.UnitX * Away,
        };
    }
}
