using Movaria.Game.Cars;
using Movaria.Game.Driving;
using Movaria.Game.Hud;

namespace Movaria.Game.States;

/// <summary>Restricts the garage's choice, when a mission needs a car of one kind.</summary>
public sealed record ForceCarCategory(CarCategory CarCategory);

// The running level and its car.
public sealed partial class LevelManager
{
    private ForceCarCategory? _forceCarCategory;

    /// <summary>Knows the car of the running level; each level gets a new one.</summary>
    public VehicleControllerManager VehicleControllerManager { get; private set; } = new();

    /// <summary>None in the garage.</summary>
    public GameplayContainer? GameplayContainer
    {
        get => field.Alive;
        private set;
    }

    /// <summary>The driving HUD; none in the garage.</summary>
    public UISinglePlayer? UI
    {
        get => field.Alive;
        private set;
    }

    /// <summary>None between two cars.</summary>
    public VehicleController? PlayerCar => VehicleControllerManager.VehicleControllerInstance.Alive;

    public bool CarLoaded => PlayerCar.IsAlive;

    public Vector3 CarPosition => PlayerCar.Alive?.Transform.Position ?? Vector3.Zero;

    public Quaternion CarRotation => PlayerCar.Alive?.Transform.Rotation ?? Quaternion.Identity;

    public Vector3 CarForward => PlayerCar.Alive?.Transform.Forward ?? Vector3.UnitZ;

    /// <summary>Before the level's car comes, which the new <see cref="VehicleControllerManager"/> must hear.</summary>
    public void Initialize(GameplayContainer gameplayContainer)
    {
        GameplayContainer = gameplayContainer;
        UI = gameplayContainer.Object.GetInChildren<UISinglePlayer>();
        VehicleControllerManager.Discard();
        VehicleControllerManager = new();
    }

    public bool SelectedCarIsBigVehicle() => CarsManager.InstanceOrNull?.GetCarRepo(SelectedCarName()) is { } car && (car.IsBus() || car.IsTruck());

    public ForceCarCategory? GetForceCarCategory() => _forceCarCategory;

    /// <param name="option">False lifts the restriction.</param>
    public void SetForceCarCategory(bool option, CarCategory carCategory) => _forceCarCategory = option ? new(carCategory) : null;
}
