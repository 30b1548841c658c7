using Movaria.Game.Core;
using Movaria.Game.Options;

namespace Movaria.Game.Driving;

/// <summary>
/// The root of a car: keeps its <see cref="CarState"/> in step with its engine, and that of the player's car with his view. Wipers, gauges and the driver
/// follow that state.
/// </summary>
public sealed class CarContainer : Component
{
    private readonly List<SceneObject> _additionalSpawnedObjects = [];
    private IDrivenCar _car = null!;

    public required CarRole Role { get; init; }

    /// <summary>Parent of what belongs to the outside, such as wipers.</summary>
    public required SceneObject Exterior { get; init; }

    /// <summary>Parent of what belongs to the cabin.</summary>
    public required SceneObject Interior { get; init; }

    /// <summary>Active while the engine runs.</summary>
    public required SceneObject Effects { get; init; }

    /// <summary>Shown only while the engine runs, on the road.</summary>
    public List<SceneObject> ObjectsToDisable { get; } = [];

    /// <summary>Shown only while the engine runs, on a car on show.</summary>
    public List<SceneObject> ObjectsToDisableInGarage { get; } = [];

    public CarState CarState { get; } = new();

    /// <summary>For what has to go when the car goes, such as its trailer.</summary>
    public void AddAdditionalSpawnedObject(SceneObject spawned) => _additionalSpawnedObjects.Add(spawned);

    public void DestroyAdditionalAddedObjects()
    {
        foreach (var spawned in _additionalSpawnedObjects)
            spawned.Destroy();
        _additionalSpawnedObjects.Clear();
    }

    protected override void OnCreated()
    {
        _car = Object.GetRequired<IDrivenCar>();
        if (Role == CarRole.Player)
        {
            Listen(Topics.Car.CAMERA_CHANGED, OnCameraChanged);
            Listen(Topics.Settings.CONTROLLER_SCHEME, OnControlSchemeChanged);
            CarState.IsInterior.OnValueChanged += OnInteriorStateChanged;
        }

        CarState.EngineIsRunning.OnValueChanged += UpdateEngineState;
        CarState.LightsState.OnValueChanged += beam => _car.Lights.Beam = beam;
    }

    protected override void OnStarted()
    {
        if (!CarState.IsInterior.IsSet)
            CarState.IsInterior.Set(false);
    }

    protected override void OnFrame() => SetIfOther(CarState.EngineIsRunning, _car.Readings.IsRunning);

    private static void SetIfOther(Observable<bool> state, bool value)
    {
        if (!state.IsSet || state.Value != value)
            state.Set(value);
    }

    private void OnCameraChanged(CameraMode mode) => SetIfOther(CarState.IsInterior, mode == CameraMode.Interior);

    private void OnInteriorStateChanged(bool isInterior) => Publish(isInterior ? Topics.Car.INTERIOR_ACTIVE : Topics.Car.EXTERIOR_ACTIVE);

    private void UpdateEngineState(bool active)
    {
        bool isOnShow = Role == CarRole.OnShow;
        Object.GetRequired<CarLamps>().IsPowered = active || isOnShow;
        Effects.Active = active && !isOnShow;
        foreach (var shown in isOnShow ? ObjectsToDisableInGarage : ObjectsToDisable)
            shown.Active = active;
    }

    private void OnControlSchemeChanged(int scheme)
    {
        var transmission = Object.GetRequired<VehicleController>().Transmission;
        bool manual = scheme == (int)ControlsType.ManualGearbox;
        // From one automatic layout to another the selector stays where it is, in P or M too.
        if (manual != transmission.HasAutomaticClutch)
            return;

        transmission.SetManualGearbox(manual);
        if (!manual && transmission.Gear == 0)
            transmission.ShiftInto(1);
    }
}
