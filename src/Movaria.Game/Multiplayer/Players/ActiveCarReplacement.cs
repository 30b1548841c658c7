using Movaria.Game.Cars;
using Movaria.Game.Cars.Ownership;
using Movaria.Game.City.Traffic;
using Movaria.Game.Driving;
using Movaria.Game.Loading.Steps.PlayerCar;
using Movaria.Game.OnFoot;
using Movaria.Game.States;
using Movaria.Rendering;

namespace Movaria.Game.Multiplayer.Players;

/// <summary>Gives the player another of his cars in the middle of a session, within one call.</summary>
internal sealed class ActiveCarReplacement(
    CarFactory factory,
    CarsDatabase catalogue,
    Renderer renderer,
    NetworkPlayerSpawner players,
    OwnedCarInstanceResolver ownedCars,
    Messenger messenger,
    World world
)
{
    private const float Room = 4;

    /// <summary>The slow part, beforehand. Throws for a car that can't be made.</summary>
    /// <param name="variation">The id of the car or of the body kit that it wears.</param>
    public async Task<PreparedCar> Prepare(string variation)
    {
        var known = catalogue.FindVariation(variation)
            ?? throw new InvalidDataException($"Failed to get car address! There is no car \"{variation}\"");
        var blueprint = await factory.Prepare(known.Asset);
        await blueprint.Upload(renderer);
        return new PreparedCar(blueprint);
    }

    /// <summary>
    /// The car that the records now name as selected takes the place of the present one. If it can't be made this throws, and
    /// the present one stays. Whoever is on foot remains so, beside the new one.
    /// </summary>
    public VehicleController TryReplaceActiveCarFromCurrentSelectionAt(PreparedCar prepared, Pose pose)
    {
        var level = LevelManager.Instance;
        var context = ownedCars.ResolveSelectedCar();
        var holder = level.GameplayContainer.Alive?.CarHolder.Object ?? throw new InvalidOperationException("The level has ended");
        var car = level
            .VehicleControllerManager.LoadVehicleHandle.Place(prepared.Blueprint, holder, made =>
            {
                made.Transform.Pose = pose;
                var vehicle = made.GetRequired<VehicleController>();
                LoadCarStep.SetGearboxType(vehicle);
                vehicle.Sleep();
                OwnedVehicleInstanceContext.AttachOrUpdate(made, context);
            })
            .GetRequired<VehicleController>();
        prepared.IsUsed = true;
        level.GameStateConfiguration.LeaveGivenCar();
        TrafficManager.InstanceOrNull?.ClearTrafficOnArea(pose.Position, Room);
        messenger.Publish(Topics.Garage.CAR_SPAWNED, car.Object);
        level.UI.Alive?.SetVehicle(car);
        car.Wake();
        players.ChangeCar(car);
        if (world.Find<FreeRideEnterExit>() is { IsOutside: true } walk)
            walk.StayBeside(car);
        return car;
    }
}

/// <summary>A car whose meshes are ready to be shown. Whoever doesn't use it gives them back.</summary>
internal sealed class PreparedCar(CarBlueprint blueprint) : IDisposable
{
    public CarBlueprint Blueprint => blueprint;

    public bool IsUsed { get; set; }

    public void Dispose()
    {
        if (!IsUsed)
            blueprint.Shown?.Dispose();
        IsUsed = true;
    }
}
