using Movaria.Game.Multiplayer.Players;
using Movaria.Game.Multiplayer.Vehicles;
using Movaria.Session.Objects;
using Movaria.Session.Wire;

namespace Movaria.Game.Multiplayer.CarSales;

/// <summary>Whether a player offers his car, which one and for how much. He alone changes it; everybody reads it.</summary>
internal sealed class SaleListing : PlayerShare
{
    private const int DrivetrainLength = 16;

    private readonly Field<int> _power,
        _torque,
        _weight;
    private readonly Field<string> _drivetrain;

    public SaleListing()
    {
        ActiveCarForSale = Flag();
        ListedCarForSale = Reference();
        CarSaleListingRevision = Number();
        ActiveCarSalePrice = Number(0);
        _power = Number(0);
        _torque = Number(0);
        _weight = Number(0);
        _drivetrain = Text(DrivetrainLength);
    }

    public Field<bool> ActiveCarForSale { get; }

    public Field<ObjectId> ListedCarForSale { get; }

    /// <summary>Another one after each listing and each end of one: whoever wants to buy names the one that he has seen.</summary>
    public Field<int> CarSaleListingRevision { get; }

    /// <summary>In money.</summary>
    public Field<int> ActiveCarSalePrice { get; }

    /// <summary>Others don't know what has been bought for the car, so its figures come with the offer.</summary>
    public CarSaleListingStatsSnapshot Stats
    {
        get => new(_power.Value, _torque.Value, _weight.Value, _drivetrain.Value);
        set => (_power.Value, _torque.Value, _weight.Value, _drivetrain.Value) = (value.Power, value.Torque, value.Weight, value.Drivetrain);
    }

    /// <summary>This very car is for sale, and its owner stands beside it.</summary>
    public bool IsActiveListedCar(NetworkCar car, NetworkPlayer seller) =>
        ActiveCarForSale.Value
        && car.IsAlive
        && car.Id == ListedCarForSale.Value
        && car.Id == seller.Car.Value
        && seller.State == MPPlayerState.Character;
}

/// <summary>The figures of a car on offer, as its owner sees them in his garage.</summary>
/// <param name="Power">In horsepower.</param>
/// <param name="Drivetrain">"AWD", "RWD" or "FWD".</param>
internal readonly record struct CarSaleListingStatsSnapshot(int Power, int Torque, int Weight, string Drivetrain)
{
    public bool IsValid => Power > 0 && Torque > 0 && Weight > 0;

    public bool IsWorseThan(in CarSaleListingStatsSnapshot shown) =>
        Power < shown.Power || Torque < shown.Torque || Weight > shown.Weight || (shown.Drivetrain != "" && Drivetrain != shown.Drivetrain);
}
