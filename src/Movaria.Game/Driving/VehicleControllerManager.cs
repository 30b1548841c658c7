using Movaria.Game.Driving.Resources;
using Movaria.Game.Progress;
using Movaria.Game.States;

namespace Movaria.Game.Driving;

/// <summary>Configures each new player car for the current game state, and keeps a reference to it.</summary>
public sealed class VehicleControllerManager
{
    private readonly Messenger _messenger = GameHost.Current.Get<Messenger>();
    private readonly IDisposable _subscription;
    private CarState? _carState;

    public VehicleControllerManager() => _subscription = _messenger.Subscribe(Topics.Garage.CAR_SPAWNED, ConfigureVehicleInstance);

    /// <summary>The player's car. Between two cars it is a destroyed one: ask <c>Alive</c>.</summary>
    public VehicleController? VehicleControllerInstance { get; private set; }

    /// <summary>Holds the car of the running level; releasing it ends the car.</summary>
    public CarSpawner LoadVehicleHandle { get; } = new(CarRole.Player);

    public bool SeatbeltOn { get; set; }

    public LightsState LightsState => _carState?.LightsState.Value ?? LightsState.Off;

    public void ConfigureVehicleInstance(SceneObject car)
    {
        var vehicle = car.GetRequired<VehicleController>();
        var mode = GameStateManager.Instance.CurrentState!;
        _carState = car.GetRequired<CarContainer>().CarState;
        car.GetOrAdd<EngineForceStopper>();
        if (mode.WearsCar)
        {
            car.GetOrAdd<FuelManager>();
            car.GetOrAdd<DamageManager>();
            car.GetOrAdd<DirtManager>();
        }

        if (mode.CountsDistance)
            car.GetOrAdd<DistanceCounter>();

        VehicleControllerInstance = vehicle;
        LevelManager.InstanceOrNull?.Driver.Alive?.Take(vehicle);
        _messenger.Publish(Topics.Car.ON_VEHICLE_CONTROLLER_SPAWNED_SP);
        _messenger.Publish(Topics.Garage.VEHICLE_CONFIGURED);
    }

    public void ToggleLeftBlinkerState() => Toggle(BlinkerState.Left);

    public void ToggleRightBlinkerState() => Toggle(BlinkerState.Right);

    public void ToggleBlinkersOff(bool raiseEvent)
    {
        SetBlinkerState(BlinkerState.None);
        if (raiseEvent)
            _messenger.Publish(Topics.Controls.SET_BLINKER_STATE, BlinkerState.None);
    }

    /// <summary>Switches that side on, or off if it was on, and tells nobody.</summary>
    public void SetBlinkerState(BlinkerState state)
    {
        if (VehicleControllerInstance.Alive?.Lights is { } lights)
            lights.Indicator = state == lights.Indicator ? BlinkerState.None : state;
    }

    public void MuteSounds() => VehicleControllerInstance.Alive?.IsMuted = true;

    public void UnmuteSounds() => VehicleControllerInstance.Alive?.IsMuted = false;

    public void Discard() => _subscription.Dispose();

    private void Toggle(BlinkerState side)
    {
        SetBlinkerState(side);
        _messenger.Publish(Topics.Controls.SET_BLINKER_STATE, side);
    }
}
