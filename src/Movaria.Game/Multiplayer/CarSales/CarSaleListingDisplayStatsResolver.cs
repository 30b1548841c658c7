using Movaria.Game.Cars;
using Movaria.Game.Cars.Performance;

namespace Movaria.Game.Multiplayer.CarSales;

/// <summary>Works out the figures for an offer once, when the car is listed.</summary>
internal static class CarSaleListingDisplayStatsResolver
{
    /// <param name="drivetrain">Null for an unknown one.</param>
    public static CarSaleListingStatsSnapshot Resolve(CarRig rig, string? drivetrain)
    {
        var (power, torque, weight) = rig.Installed.Figures();
        return new(power, torque, weight, drivetrain ?? "");
    }

    public static CarSaleListingStatsSnapshot Resolve(CarRig rig) => Resolve(rig, $"{CarsManager.Instance.GetCarRepo(rig.CarId)?.GetTractionType()}");

    /// <summary>What a buyer sees: what the seller tells of his car, or else what it had from the factory.</summary>
    public static CarSaleListingStatsSnapshot Resolve(SaleOffer offer, CarRigs rigs) =>
        offer.Stats is { IsValid: true } told ? told
        : CarsManager.Instance.GetVariation(offer.Variation) is { Design: var car } ? Resolve(rigs.Build(car))
        : default;
}
