namespace Movaria.Game.Multiplayer.CarSales.Protocol;

/// <summary>How a sale stands for the seller.</summary>
internal enum SellerCarSaleState
{
    None,
    PayloadPrepared,

    /// <summary>Also after a refused request, which changes nothing.</summary>
    PendingAck,
    Retrying,
    Finalizing,
    Finalized,
    FailureAckCleared,
    Aborted,
}

/// <summary>How it stands for the buyer.</summary>
internal enum BuyerCarSaleState
{
    None,
    PayloadReceived,
    PaymentReserved,
    VehicleImported,
    VehicleReplaced,
    SuccessAckSent,
    FailureAckSent,
    Refunded,
    Aborted,
}

/// <summary>What the seller's game has to do next.</summary>
/// <param name="Reason">For the event log.</param>
internal readonly record struct SellerCarSaleDecision(SellerCarSaleState FinalState, string Reason, CarSaleTransactionKey TransactionKey = default)
{
    public bool StorePending { get; init; }

    /// <summary>Send <see cref="PayloadBytes"/> again, under <see cref="PayloadNonce"/>.</summary>
    public bool RetryPayload { get; init; }

    public bool AcceptSuccessAck { get; init; }

    public bool AcceptFailureAck { get; init; }

    public bool ClearListingAndPending { get; init; }

    /// <summary>A later attempt can still finish the sale.</summary>
    public bool PreservePendingRetry { get; init; }

    /// <summary>Take the seller's next car away again.</summary>
    public bool RollBackFallback { get; init; }

    public bool MarkFinalized { get; init; }

    /// <summary>Take the sold car out of his records.</summary>
    public bool MutateSellerInventory { get; init; }

    public bool CreditSeller { get; init; }

    public bool DespawnSoldCar { get; init; }

    public byte[]? PayloadBytes { get; init; }

    public int PayloadNonce { get; init; }
}

/// <summary>What the buyer's game has to do next.</summary>
internal readonly record struct BuyerCarSaleDecision(BuyerCarSaleState FinalState, string Reason)
{
    public bool ReservePayment { get; init; }

    public bool ImportVehicle { get; init; }

    public bool ReplaceActiveCar { get; init; }

    public bool SendSuccessAck { get; init; }

    public bool SendFailureAck { get; init; }

    public bool CacheSuccessAck { get; init; }

    public bool RefundBuyer { get; init; }

    /// <summary>Forget that this transaction has been seen: it may be tried again.</summary>
    public bool ReleaseReservation { get; init; }
}
