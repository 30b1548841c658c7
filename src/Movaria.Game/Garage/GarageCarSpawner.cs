using Movaria.Game.Cars;
using Movaria.Game.Cars.Ownership;
using Movaria.Game.Core;
using Movaria.Game.Driving;
using Movaria.Game.Garage.Showroom;
using Movaria.Game.Loading.Steps.PlayerCar;
using Movaria.Game.Saving;
using Movaria.Game.States;

namespace Movaria.Game.Garage;

/// <summary>Keeps one sleeping car on the stand.</summary>
public sealed class GarageCarSpawner : Manager<GarageCarSpawner>
{
    private readonly CarSpawner _spawner = new();

    /// <summary>Ends when the car stands there, or it has been logged why not.</summary>
    public async Task SpawnCar(GarageSpawnSelection selection)
    {
        if (!CarsManager.Instance.GetCarAddressSinglePlayer(selection.VariationId, out string address))
        {
            Log.Error("Failed to get car address!");
            return;
        }

        var showroom = Object.GetRequired<ShowroomScene>();
        if (await _spawner.SpawnCar(address, showroom.Stand, static car => car.GetRequired<VehicleController>().Sleep()) is not { } car)
            return;

        var context = new OwnedCarInstanceResolver(PersistentDataManager.Instance).ResolveSelectedCar();
        if (selection.SelectionKey == context.instanceId || selection.SelectionKey == context.baseCarId)
            OwnedVehicleInstanceContext.AttachOrUpdate(car, context);
        LevelManager.Instance.GameStateConfiguration.SelectedCar = selection.VariationId;
        showroom.LookAt(car.GetRequired<CarLooks>().Design, around: 36, fill: 0.8f);
        Publish(Topics.Garage.CAR_SPAWNED, car);
    }
}
