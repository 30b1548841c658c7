using Movaria.Game.Cars.Ownership;
using Movaria.Game.Driving;
using Movaria.Physics.Vehicles.Specs;

namespace Movaria.Game.Cars.Suspension;

/// <summary>The suspension of a live car. One of the player's wakes with what is saved for it.</summary>
public sealed class CarSuspension : Component, IOwnedVehicleContextHandler
{
    [Inject]
    private SuspensionRuntimeApplier _applier;

    private IDrivenCar _car = null!;

    public required bool WearsSavedState { get; init; }

    /// <summary>Change it, then call <see cref="TakeEffect"/>.</summary>
    public SuspensionSetup Setup { get; private set; } = null!;

    private VehicleSpec Built => _car.Alive is VehicleController vehicle ? vehicle.StockSpec : _car.Spec;

    /// <summary>Draws the car as it is set, and lets it drive so.</summary>
    public void TakeEffect()
    {
        Object.GetRequired<CarLooks>().Stand(Setup.Front, Setup.Rear);
        if (_car.Alive is VehicleController vehicle)
            vehicle.Retune(Setup.Tune(vehicle.Spec));
    }

    /// <summary>Exactly as it was built.</summary>
    public void Reset()
    {
        Setup = new SuspensionSetup(Built);
        Object.GetRequired<CarLooks>().Stand(default, default);
        if (_car.Alive is VehicleController vehicle)
            vehicle.Retune(vehicle.Spec with { Chassis = Built.Chassis, Front = Built.Front, Rear = Built.Rear });
    }

    public void OnOwnedVehicleInstanceContextAttached(OwnedVehicleInstanceContext context)
    {
        if (Setup is not null && WearsSavedState)
            _applier.Apply(this);
    }

    protected override void OnCreated()
    {
        _car = Object.GetRequired<IDrivenCar>();
        Setup = new SuspensionSetup(Built);
        if (WearsSavedState)
            _applier.Apply(this);
    }
}
