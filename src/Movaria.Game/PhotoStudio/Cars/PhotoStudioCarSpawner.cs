using Movaria.Game.Audio;
using Movaria.Game.Cars.Ownership;
using Movaria.Game.Driving;

namespace Movaria.Game.PhotoStudio.Cars;

/// <summary>Keeps the player's car on the set, asleep on its wheels. Nobody sits in it, and it is silent.</summary>
public sealed class PhotoStudioCarSpawner : Component
{
    [Inject]
    private OwnedCarInstanceResolver _ownedCars;

    private readonly CarSpawner _carSpawner = new(CarRole.OnShow);
    private string _spawnedCarAddress = "";
    private bool _raiseCarSpawnedEvent;

    /// <summary>With the id of the car, once it stands there.</summary>
    public event Action<string>? CarSpawned;

    public CarLooks? ActiveCar
    {
        get => field.Alive;
        private set;
    }

    /// <returns>False if that very car stands there or is on its way.</returns>
    public bool SpawnCar(string carId, bool raiseEvent)
    {
        if (carId == _spawnedCarAddress)
            return false;
        (_spawnedCarAddress, _raiseCarSpawnedEvent) = (carId, raiseEvent);
        _carSpawner.SpawnCar(carId, OnSpawned, Object, Furnish);
        return true;
    }

    protected override void OnCreated() => AudioManager.InstanceOrNull?.MuteCarMixer(UntilDestroyed);

    private void Furnish(SceneObject car)
    {
        car.GetRequired<VehicleController>().Sleep();
        var selected = _ownedCars.ResolveSelectedCar();
        OwnedVehicleInstanceContext.AttachOrUpdate(car, selected);
    }

    private void OnSpawned(SceneObject? car)
    {
        if (car is null)
            return;
        car.GetRequired<CarLamps>().IsPowered = true;
        ActiveCar = car.GetRequired<CarLooks>();
        if (_raiseCarSpawnedEvent)
            Publish(Topics.Garage.CAR_SPAWNED, car);
        CarSpawned?.Invoke(ActiveCar.VehicleId);
    }
}
