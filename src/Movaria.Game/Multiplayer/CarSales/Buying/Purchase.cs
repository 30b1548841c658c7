using Movaria.Game.Multiplayer.CarSales.Payload;
using Movaria.Game.Multiplayer.CarSales.Protocol;
using Movaria.Game.Multiplayer.Players;
using Movaria.Session;
using Movaria.Session.Wire;

namespace Movaria.Game.Multiplayer.CarSales.Buying;

/// <summary>One purchase, from the player's click until its seller knows how it has ended.</summary>
/// <param name="offer">What the player has seen and asked for. Null if a seller asks about a car that the player never asked for.</param>
internal sealed class Purchase(SaleOffer? offer = null, string intent = MultiplayerCarSalePurchaseIntent.SendToGarage) : IDisposable
{
    private bool _isOver;

    public BuyerCarSaleState State { get; set; }

    public SaleOffer? Offer => offer;

    /// <summary>The buyer drives it off at once. Else it is in his garage when he comes home.</summary>
    public bool Drives => MultiplayerCarSalePurchaseIntent.ShouldReplaceBuyerActiveCarAfterImport(intent);

    /// <summary>In real seconds.</summary>
    public double AskedAt { get; init; }

    /// <summary>When the car was last seen to be on its way.</summary>
    public double HeardAt { get; set; }

    public bool IsReady { get; private set; }

    /// <summary>
    /// The car to drive off in. It is made while its payload is on the way, so that the purchase itself fits into one frame.
    /// Null if the car goes to the garage.
    /// </summary>
    public PreparedCar? Car { get; private set; }

    /// <summary>The sale as the seller described it when the car first came.</summary>
    public CarSaleTransactionKey Sale { get; set; }

    /// <summary>The car, while it waits to be bought.</summary>
    public Delivery? Delivery { get; set; }

    public string InstanceId { get; set; } = "";

    /// <summary>Why nothing was bought.</summary>
    public string Error { get; set; } = "Nobody has asked for this car at this price.";

    public double AnsweredAt { get; set; } = double.NegativeInfinity;

    public async Task Make(ActiveCarReplacement cars)
    {
        try
        {
            Car = Drives ? await cars.Prepare(offer!.Variation) : null;
        }
        finally
        {
            IsReady = true;
            if (_isOver)
                Dispose();
        }
    }

    public bool IsMetBy(Delivery delivery) =>
        State == BuyerCarSaleState.None
        && offer is not null
        && delivery.Seller == offer.Listing.Owner
        && delivery.Sale.SalePrice == offer.Price
        && delivery.Payload.lockedVariationId == offer.Variation
        && delivery.Payload.buyerPostPurchaseIntent == intent;

    public void Dispose()
    {
        _isOver = true;
        Car?.Dispose();
        Car = null;
    }
}

/// <summary>What a seller has sent: the car, or the question whether it has been bought.</summary>
/// <param name="Nonce">The number of this message, which the answer repeats.</param>
internal sealed record Delivery(
    NetSession Session,
    PlayerId Seller,
    int Nonce,
    CarSaleTransactionKey Sale,
    MultiplayerVehiclePurchasePayload Payload
);
