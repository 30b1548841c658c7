using Movaria.Cars.Design;
using Movaria.Game.Multiplayer.Vehicles;

namespace Movaria.Game.Multiplayer.CarSales;

/// <summary>A listing as the player has seen it.</summary>
internal sealed record SaleOffer(SaleListing Listing, NetworkCar Car)
{
    public int Revision { get; } = Listing.CarSaleListingRevision.Value;

    public int Price { get; } = Listing.ActiveCarSalePrice.Value;

    public CarSaleListingStatsSnapshot Stats { get; } = Listing.Stats;

    /// <summary>The id of the car or of the body kit that it wears.</summary>
    public string Variation { get; } = Car.Variation.Value;

    /// <summary>Null if it hadn't come by then, as with the livery.</summary>
    public CarDesign? Look { get; } = Car.Look;

    public string? Livery { get; } = Car.Livery;

    /// <summary>Whoever lists his car anew makes another offer.</summary>
    public bool IsCurrent => Listing is { IsAlive: true, ActiveCarForSale.Value: true } && Listing.CarSaleListingRevision.Value == Revision;
}
