using Movaria.Game.Multiplayer.Players;
using Movaria.Session.Wire;

namespace Movaria.Game.Multiplayer.CarSales;

/// <summary>All that decides who may sell or buy. Of a buyer's question, the seller is the other player.</summary>
internal readonly record struct CarSaleEligibilityInput
{
    public bool IsSellerListed { get; init; }

    /// <summary>The player offers a car himself. He can't buy one meanwhile.</summary>
    public bool LocalBuyerHasActiveListing { get; init; }

    public ObjectId SellerActiveCar { get; init; }

    public ObjectId ListedCar { get; init; }

    /// <summary>He has another car, and this one may be sold where it stands.</summary>
    public bool SellerHasFallbackAfterSale { get; init; }

    /// <summary>He still sits in the car, and could get out.</summary>
    public bool SellerCanBePlacedOnFoot { get; init; }

    public MPPlayerState SellerState { get; init; }
}

/// <summary>Who is offered to sell and to buy, and what goes on while somebody does.</summary>
internal static class MultiplayerCarSaleEligibility
{
    public static bool CanShowSell(in CarSaleEligibilityInput input) =>
        input is { IsSellerListed: false, SellerHasFallbackAfterSale: true }
        && (input.SellerState == MPPlayerState.Character || input.SellerCanBePlacedOnFoot)
        && input.SellerActiveCar != ObjectId.None;

    public static bool CanShowBuy(in CarSaleEligibilityInput input) =>
        input is { IsSellerListed: true, LocalBuyerHasActiveListing: false, SellerState: MPPlayerState.Character } && CarsMatch(input);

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
