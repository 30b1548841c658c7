using static Movaria.Game.Multiplayer.CarSales.Protocol.BuyerCarSaleEvent;
using static Movaria.Game.Multiplayer.CarSales.Protocol.SellerCarSaleEvent;

namespace Movaria.Game.Multiplayer.CarSales.Protocol;

/// <summary>How far a purchase has come for the buyer.</summary>
internal enum BuyerCarSaleState
{
    /// <summary>No car has come.</summary>
    None,

    /// <summary>The car has come. It is bought as soon as it can be put into play.</summary>
    PayloadReceived,

    /// <summary>Paid for and among the buyer's cars, but not yet on his disk.</summary>
    VehicleImported,

    /// <summary>On his disk: the seller is told, as often as he asks, and may give the car away.</summary>
    SuccessAckSent,

    /// <summary>It will never be bought, even if it comes once more: the seller keeps the car.</summary>
    FailureAckSent,
}

internal enum BuyerCarSaleEvent
{
    /// <summary>The car that the player waits for is here.</summary>
    PayloadCame,

    /// <summary>A seller wants to know how it has ended, or sends a car for which nobody waits.</summary>
    SellerAsks,
    PurchaseFailed,
    VehiclePaid,
    RecordsWritten,
}

/// <summary>How far a sale has come for the seller. One that has ended is no longer in his records.</summary>
internal enum SellerCarSaleState
{
    /// <summary>
    /// The car went out, and nobody waits for the answer any more: the game has ended since, or the buyer was silent for too
    /// long. He is asked when the two meet again.
    /// </summary>
    Aborted,

    /// <summary>The seller's next car is being made. This one hasn't gone out yet.</summary>
    PayloadPrepared,

    /// <summary>The car is on its way, or its buyer is about to answer.</summary>
    PendingAck,

    /// <summary>The buyer has paid: the seller gets his money and gives the car away, here or in his garage.</summary>
    Finalizing,

    /// <summary>Nobody has bought it.</summary>
    FailureAckCleared,
}

internal enum SellerCarSaleEvent
{
    PayloadSent,
    GivenUp,
    BuyerHasPaid,
    BuyerHasFailed,
}

/// <summary>How a sale goes on. What changes money or cars on either side follows from the new state alone.</summary>
internal static class CarSaleTransactionProtocol
{
    public static BuyerCarSaleState EvaluateBuyer(BuyerCarSaleState state, BuyerCarSaleEvent happened) =>
        (state, happened) switch
        {
            (BuyerCarSaleState.None, PayloadCame) => BuyerCarSaleState.PayloadReceived,
            (BuyerCarSaleState.PayloadReceived, VehiclePaid) => BuyerCarSaleState.VehicleImported,
            (BuyerCarSaleState.VehicleImported, RecordsWritten) => BuyerCarSaleState.SuccessAckSent,
            (BuyerCarSaleState.None, SellerAsks) or (BuyerCarSaleState.PayloadReceived, PurchaseFailed) => BuyerCarSaleState.FailureAckSent,
            _ => state,
        };

    public static SellerCarSaleState EvaluateSeller(SellerCarSaleState state, SellerCarSaleEvent happened) =>
        (state, happened) switch
        {
            (SellerCarSaleState.PayloadPrepared, PayloadSent) => SellerCarSaleState.PendingAck,
            (SellerCarSaleState.PendingAck, GivenUp) => SellerCarSaleState.Aborted,
            (SellerCarSaleState.PendingAck or SellerCarSaleState.Aborted, BuyerHasPaid) => SellerCarSaleState.Finalizing,
            (SellerCarSaleState.PendingAck or SellerCarSaleState.Aborted, BuyerHasFailed) or (SellerCarSaleState.PayloadPrepared, GivenUp) =>
                SellerCarSaleState.FailureAckCleared,
            _ => state,
        };
}
