using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;
using Movaria.Game.Multiplayer.CarSales.Ownership;
using Movaria.Game.Multiplayer.CarSales.Protocol;
using Movaria.Game.Saving;

namespace Movaria.Game.Multiplayer.CarSales;

/// <summary>
/// What both sides of a sale must still know after a broken connection or a crash, so that the car ends up with one player
/// and its price with the other.
/// </summary>
internal sealed class CarSalesData : IPersistentData
{
    /// <summary>Cars that this player has sent to a buyer who hasn't answered yet, by transaction.</summary>
    public Dictionary<string, OpenSale> OpenSales = [];

    /// <summary>The transactions in which this player has bought a car. Their sellers may ask for them at any time.</summary>
    public HashSet<string> Purchases = [];
}

/// <summary>A car that may or may not have been bought.</summary>
internal sealed class OpenSale
{
    /// <summary>Empty if somebody else has got it since: then only the money is still to come.</summary>
    public MultiplayerCarSaleVehicleIdentity Car;

    /// <summary>The livery project that the car wears.</summary>
    public string? Livery;

    [Range(1, int.MaxValue)]
    public int Price = 1;

    /// <summary>Who has asked for it: his user id, or his name.</summary>
    public string Buyer = "";

    /// <summary>When the car went out.</summary>
    public DateTime SentAt;

    /// <summary>Not saved: after a restart no sale waits for its buyer any more.</summary>
    [JsonIgnore]
    public SellerCarSaleState State;

    /// <summary>The buyer has said that he has paid. Money and car change hands when the seller is back in his garage.</summary>
    public bool IsBought
    {
        get => State == SellerCarSaleState.Finalizing;
        set => State = value ? SellerCarSaleState.Finalizing : SellerCarSaleState.Aborted;
    }
}
