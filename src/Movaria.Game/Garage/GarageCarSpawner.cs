using Movaria.Game.Cars;
using Movaria.Game.Cars.Ownership;
using Movaria.Game.Driving;
using Movaria.Game.Livery;
using Movaria.Game.Looks.Customize;
using Movaria.Game.Saving;

namespace Movaria.Game.Garage;

/// <summary>Keeps one sleeping car on the stand. The old one stays until the new one is ready, so the stand is never empty.</summary>
public sealed class GarageCarSpawner : Manager<GarageCarSpawner>, ICarStand
{
    [Inject]
    private CarFactory _factory;

    [Inject]
    private PersistentDataManager _saves;

    [Inject]
    private OwnedCarInstanceResolver _ownedCars;

    [Inject]
    private LiveryPersistence _liveries;

    [Inject]
    private Dispatcher _dispatcher;
    private readonly CarSpawner _carSpawner = new(CarRole.OnShow);
    private PreparedCars _prepared = null!;
    private Request _wanted,
        _shown;

    private bool _raiseCarSpawnedEvent;
    private Task _delivery = Task.CompletedTask;

    /// <summary>With the id of the car, also if it wears a kit; never inside the call that asks for it.</summary>
    public event Action<string>? CarSpawned;

    public CarLooks? ActiveCar
    {
        get => field.Alive;
        private set;
    }

    public bool HasCar => ActiveCar.IsAlive;
    public string CurrentVehicleId => ActiveCar.Alive?.VehicleId ?? "";
    public string CurrentCarAddress => _shown.Address ?? "";
    public string CurrentSelectionKey => _shown.SelectionKey ?? "";

    /// <summary>Another car is on its way.</summary>
    public bool IsBusy => _wanted != _shown;

    /// <summary>All that <see cref="Prepare"/> was asked for is built.</summary>
    public bool IsPrepared => _prepared.AreReady;

    /// <param name="carId">The id or the address of a car or body kit.</param>
    /// <param name="selectionKey">Which of the player's cars is meant: a custom copy's id, else the car's.</param>
    /// <returns>False if that very car stands there or is on its way.</returns>
    public bool SpawnCar(string carId, bool raiseEvent, string selectionKey)
    {
        var request = new Request(AddressOf(carId), selectionKey);
        if (request == _wanted)
            return false;
        (_wanted, _raiseCarSpawnedEvent) = (request, raiseEvent);
        if (_delivery.IsCompleted)
            (_delivery = Deliver()).Forget();
        return true;
    }

    /// <summary>Makes the car anew even if it stands there. Ends when it does, or it has been logged why not.</summary>
    public Task SpawnCar(GarageSpawnSelection selection)
    {
        if (!CarsManager.Instance.GetCarAddressSinglePlayer(selection.VariationId, out string address))
        {
            Log.Error("Failed to get car address!");
            return Task.CompletedTask;
        }

        _wanted = _shown = default;
        SpawnCar(address, raiseEvent: true, selection.SelectionKey);
        return _delivery;
    }

    public Task Renew()
    {
        var selection = LoadGarageCarStep.ResolveSelection();
        if (CarsManager.Instance.GetCarAddressSinglePlayer(selection.VariationId, out _))
            return SpawnCar(selection);

        Log.Warning("Failed to retrieve car address!");
        return Task.CompletedTask;
    }

    /// <summary>Builds these cars or kits ahead, in place of those named before.</summary>
    public void Prepare(params IEnumerable<string> carIds) => _prepared.Keep([.. carIds.Select(AddressOf)], wanted: _wanted.Address);

    /// <summary>After the car on the stand has been bought or selected: tells it again whose it is.</summary>
    /// <returns>Whether changes to its looks are saved.</returns>
    public bool RefreshActiveCarSelectionContext(string? selectionKey = null) =>
        ActiveCar.Alive is { } car && AttachContexts(car.Object, car.VariationId, selectionKey ?? CurrentSelectionKey);

    protected override void OnCreated()
    {
        _prepared = new PreparedCars(_factory);
        Listen(Topics.CloudSave.CLOUD_DATA_LOADED, OnCloudDataLoaded);
    }

    private static string AddressOf(string carId) => CarsManager.Instance.GetVariation(carId)?.Asset ?? carId;

    // One car is waited for at a time: a held key doesn't pile up builds, and only the last wish is served.
    private async Task Deliver()
    {
        while (IsBusy)
        {
            var request = _wanted;
            var preparing = _prepared.Take(request.Address);
            await Task.WhenAny(preparing);
            await Wait.NextFrame();
            if (IsDestroyed)
                return;
            if (preparing.Exception?.InnerException is { } failure)
            {
                Log.Error(failure, $"Failed to load car with key {request.Address}");
                _wanted = request == _wanted ? _shown : _wanted;
            }
            else if (request == _wanted && IsBusy)
                SetUp(await preparing, request);
        }
    }

    private void SetUp(CarBlueprint blueprint, Request request)
    {
        _shown = request;
        string id = blueprint.Design.Id; // also that of its livery
        string[] liveries = OwnedVehicleVisualPersistenceCleanup.ReconcileGarageBaseEntry(id, [id], _saves);
        if (liveries.Length > 0)
            _dispatcher.InBackground(() => DeleteLiveryProjects(liveries, id, "garage-orphan-reconcile")).Forget();
        var car = _carSpawner.Place(blueprint, Object, Furnish);
        car.GetRequired<CarLamps>().IsPowered = true;
        ActiveCar = car.GetRequired<CarLooks>();
        if (_raiseCarSpawnedEvent)
            Publish(Topics.Garage.CAR_SPAWNED, car);
        try
        {
            CarSpawned?.Invoke(CurrentVehicleId);
        }
        catch (Exception exception)
        {
            // The car stands there all the same, and the next one can come.
            Log.Error(exception, $"Error in CarSpawned: {exception.Message}");
        }

        void Furnish(SceneObject root)
        {
            root.GetRequired<VehicleController>().Sleep();
            AttachContexts(root, blueprint.VariationId, request.SelectionKey);
        }
    }

    /// <summary>One that can't be deleted doesn't keep the others.</summary>
    private void DeleteLiveryProjects(string[] projectIds, string baseCarId, string reason)
    {
        foreach (string id in projectIds)
        {
            try
            {
                _liveries.DeleteSave(id);
            }
            catch (Exception exception)
            {
                Log.Warning($"Failed to delete stale livery project '{id}' for base car '{baseCarId}' during {reason}: {exception.Message}");
            }
        }
    }

    private bool AttachContexts(SceneObject car, string variationId, string selectionKey)
    {
        var selected = _ownedCars.ResolveSelectedCar();
        Func<string, bool> hasCar = InventoryManager.Instance.HasCar;
        bool maySave = GarageSelectionRules.ShouldAllowPersistentVisualSaves(selected, variationId, selectionKey, hasCar);
        VisualSavePolicyContext.AttachOrUpdate(car, maySave);
        if (GarageSelectionRules.ShouldAttachSelectedContext(selected, variationId, selectionKey, hasCar))
            OwnedVehicleInstanceContext.AttachOrUpdate(car, selected);
        return maySave;
    }

    // A frame later all records have been handed out.
    private void OnCloudDataLoaded() => Invoke(() => Renew().Forget(), 0, realTime: true);

    private readonly record struct Request(string Address, string SelectionKey);
}
