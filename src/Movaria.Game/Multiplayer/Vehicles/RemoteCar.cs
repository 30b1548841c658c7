using Movaria.Game.Cars.Ownership;
using Movaria.Game.Cars.Suspension;
using Movaria.Game.Driving;
using Movaria.Game.Livery;
using Movaria.Game.Looks;
using Movaria.Session.Scenes;

namespace Movaria.Game.Multiplayer.Vehicles;

/// <summary>Another player's car: brings it with its own look as soon as that is known, and lets it do what its driver does.</summary>
internal sealed class RemoteCar(NetworkCar shared) : Component
{
    [Inject]
    private OthersCars _cars;

    [Inject]
    private CarCustomizationSync _looks;

    [Inject]
    private VehicleTuningController _tuning;

    [Inject]
    private SuspensionRuntimeApplier _suspension;

    private SharedObject _place = null!;
    private float _dirt = -1;

    public NetworkCar Shared => shared;

    /// <summary>None until it has been made.</summary>
    public GuidedCar? Car { get; private set; }

    protected override void OnStarted()
    {
        _place = Object.GetRequired<SharedObject>();
        Bring().Forget();
    }

    protected override void OnFrame()
    {
        if (Car.Alive is not { } car)
            return;

        shared.Signals.ApplyTo(car);
        // Nobody knows any more where it is.
        car.Object.Active = _place.Visibility > 0;
        if (shared.DirtLevel.Value == _dirt)
            return;
        _dirt = shared.DirtLevel.Value;
        car.Object.GetRequired<CarLooks>().Dirt = Math.Clamp(_dirt, 0, 1);
    }

    private async Task Bring()
    {
        string variation = shared.Variation.Value;
        var look = await _looks.Fetch(shared, UntilDestroyed);
        var tuning = look?.ToTuning(variation) ?? _tuning.GetFactoryTuningData(variation);
        if (IsDestroyed || await _cars.Bring(variation, tuning, Object) is not { } car)
            return;

        Car = car;
        _suspension.Apply(car.Object.GetRequired<CarSuspension>(), shared.Suspension);
        if (look?.Livery is { } livery)
            car.Object.GetRequired<LiveryTarget>().Wear(livery);
    }
}
