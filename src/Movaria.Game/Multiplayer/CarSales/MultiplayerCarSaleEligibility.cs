using Movaria.Game.Multiplayer.Players;
using Movaria.Session.Wire;

namespace Movaria.Game.Multiplayer.CarSales;

/// <summary>All that decides who may sell or buy. Of a buyer's question, the seller is the other player.</summary>
internal readonly record struct CarSaleEligibilityInput
{
    /// <summary>The car is the asking player's own.</summary>
    public bool IsLocalOwner { get; init; }

    public bool IsSellerListed { get; init; }

    public bool IsBuyerSameAsSeller { get; init; }

    /// <summary>Whoever sells doesn't buy meanwhile.</summary>
    public bool LocalBuyerHasActiveListing { get; init; }

    public int CurrentListingRevision { get; init; }

    /// <summary>The one that the buyer has seen.</summary>
    public int RequestedListingRevision { get; init; }

    public ObjectId SellerActiveCar { get; init; }

    public ObjectId ListedCar { get; init; }

    public bool SellerHasFallbackAfterSale { get; init; }

    public bool IsSellerDailyRewardCar { get; init; }

    public bool IsSellerActiveCarInSaleZone { get; init; }

    /// <summary>He still sits in the car, and could get out.</summary>
    public bool SellerCanBePlacedOnFoot { get; init; }

    public MPPlayerState SellerState { get; init; }

    public MPPlayerState BuyerState { get; init; }
}

/// <summary>Who may sell and buy. The first two of each pair say what is offered, the second what is done.</summary>
internal static class MultiplayerCarSaleEligibility
{
    public static bool CanShowSell(in CarSaleEligibilityInput input) =>
        input is { IsLocalOwner: true, IsSellerListed: false, SellerHasFallbackAfterSale: true }
        && input is { IsSellerDailyRewardCar: false, IsSellerActiveCarInSaleZone: true }
        && (input.SellerState == MPPlayerState.Character || input.SellerCanBePlacedOnFoot)
        && input.SellerActiveCar != ObjectId.None;

    public static bool CanRequestSell(in CarSaleEligibilityInput input) => CanShowSell(input) && input.SellerState == MPPlayerState.Character;

    public static bool CanShowBuy(in CarSaleEligibilityInput input) =>
        input is { IsSellerListed: true, IsBuyerSameAsSeller: false, LocalBuyerHasActiveListing: false, SellerState: MPPlayerState.Character }
        && CarsMatch(input);

    public static bool CanRequestBuy(in CarSaleEligibilityInput input) =>
        CanShowBuy(input) && input.BuyerState == MPPlayerState.Character && input.CurrentListingRevision == input.RequestedListingRevision;

    public static bool ShouldClearListing(in CarSaleEligibilityInput input) =>
        input.IsSellerListed && (input.SellerState == MPPlayerState.Car || !CarsMatch(input));

    public static bool IsActiveCarListedForSale(in CarSaleEligibilityInput input) => input.IsSellerListed && CarsMatch(input);

    /// <summary>Nobody races in a car that he is selling.</summary>
    public static bool CanInitiateDragRaceChallenge(in CarSaleEligibilityInput input) => !IsActiveCarListedForSale(input);

    /// <inheritdoc cref="CanInitiateDragRaceChallenge"/>
    public static bool CanReceiveDragRaceChallenge(in CarSaleEligibilityInput input) => !IsActiveCarListedForSale(input);

    private static bool CarsMatch(in CarSaleEligibilityInput input) =>
        input.SellerActiveCar != ObjectId.None && input.SellerActiveCar == input.ListedCar;
}
