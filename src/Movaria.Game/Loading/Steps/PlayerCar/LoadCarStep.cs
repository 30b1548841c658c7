using Movaria.Game.Cameras;
using Movaria.Game.Cars;
using Movaria.Game.Cars.Ownership;
using Movaria.Game.Cars.Performance;
using Movaria.Game.Cars.Suspension;
using Movaria.Game.City.Respawn;
using Movaria.Game.City.Traffic;
using Movaria.Game.Driving;
using Movaria.Game.Looks;
using Movaria.Game.Options;
using Movaria.Game.States;
using Movaria.Game.Towing;

namespace Movaria.Game.Loading.Steps.PlayerCar;

/// <summary>Puts the player's car at the spawn point, asleep, and announces it.</summary>
internal sealed class LoadCarStep : ILoadSceneStep
{
    private const float RoomToStart = 8;

    public void BeginAhead(LoadRun load)
    {
        var context = load.Get<OwnedCarInstanceResolver>().ResolveSelectedCar();
        if (CarsManager.Instance.GetVariation(LentBy(load)?.CarId ?? ResolveGameplaySpawnVariation(context, load.Configuration.GivenCar)) is { } car)
            load.Get<CarFactory>().Expect(car.Asset);
    }

    public async Task Run(LoadRun load)
    {
        var context = load.Get<OwnedCarInstanceResolver>().ResolveSelectedCar();
        var lent = LentBy(load);
        string variation = lent?.CarId ?? ResolveGameplaySpawnVariation(context, load.Configuration.GivenCar);
        await Bring(load, variation, movesHolder: true, Prepare, lent);

        // Runs before the car wakes, so that its looks, upgrades and suspension are loaded only once, and are those of this
        // very car.
        void Prepare(SceneObject made)
        {
            if (lent is not null)
                VisualSavePolicyContext.AttachOrUpdate(made, allowPersistentVisualSaves: false);
            else if (Describes(context, variation))
                OwnedVehicleInstanceContext.AttachOrUpdate(made, context);
        }
    }

    /// <summary>The part that is the same for every car that a level may begin with.</summary>
    /// <param name="movesHolder">Whether a spawn point is drawn anew; else the car starts where the level has put its holder.</param>
    internal static async Task Bring(LoadRun load, string variation, bool movesHolder, Template? prepare = null, TestDriveCarData? lent = null)
    {
        load.Publish(Topics.Level.BEFORE_CAR_SPAWN);
        if (!CarsManager.Instance.GetCarAddressSinglePlayer(variation, out string address))
            throw new LoadException($"Failed to get car address! There is no car \"{variation}\"");

        var level = LevelManager.Instance;
        var holder = level.GameplayContainer.Alive?.CarHolder ?? throw new LoadException("The level has no gameplay container");
        if (movesHolder)
            holder.Pose = (await SpawningSystem.WaitForValidSpawnPoint(load.Cancel)).Pose;
        // A restart keeps the traffic, which has driven on over the empty place.
        TrafficManager.InstanceOrNull?.ClearTrafficOnArea(holder.Position, RoomToStart);
        var car = await level.VehicleControllerManager.LoadVehicleHandle.SpawnCar(address, holder.Object, Prepare);
        load.Cancel.ThrowIfCancellationRequested();
        if (car is null)
        {
            load.Log.Error(" --------- ERROR LOADING CAR FROM ASSETRY");
            throw new LoadException($"The car \"{variation}\" could not be made");
        }

        if (lent is not null)
            Equip(car, lent, load.Get<VehicleTuningController>());

        if ((load.Mode as LevelState)?.TrailerPrefab is { } trailer)
            await HandleTrailer(load, car, trailer);

        CameraData.Instance.UICanRotate = true;
        load.Publish(Topics.Garage.CAR_SPAWNED, car);

        void Prepare(SceneObject made)
        {
            var vehicle = made.GetRequired<VehicleController>();
            SetGearboxType(vehicle);
            vehicle.Sleep();
            prepare?.Invoke(made);
        }
    }

    /// <summary>The saved selection with its body kit, unless the level asks for quite another car.</summary>
    internal static string ResolveGameplaySpawnVariation(SelectedCarContext selectedContext, string givenCar) =>
        givenCar != "" && !Describes(selectedContext, givenCar) ? givenCar : selectedContext.GetFactoryVariationKey() ?? givenCar;

    private static TestDriveCarData? LentBy(LoadRun load) => (load.Mode as LevelState)?.LentCar;

    /// <summary>Whatever the player has done to a car like it, this one is as its lender has it.</summary>
    private static void Equip(SceneObject car, TestDriveCarData lent, VehicleTuningController looks)
    {
        looks.SetupAltTuning(car.GetRequired<BaseCustomizableVehicle>(), lent.CarVisuals ?? new CarPartCollection(), lent.CarColors);
        car.GetRequired<CarSuspension>().Reset();
        car.GetRequired<CarPerformanceManager>().Lend(lent.CarHorsePower / BaseCarValues.KW_TO_HP);
    }

    /// <summary>A car that can't pull it, or a trailer that can't be made, is no reason not to drive.</summary>
    private static async Task HandleTrailer(LoadRun load, SceneObject car, string name)
    {
        var factory = load.Get<TrailerFactory>();
        try
        {
            if (car.Get<TowTrailer>() is not { } tow)
            {
                load.Log.Warning("Trailer hitch module not found on vehicle");
                return;
            }

            if (!tow.Fits(factory.DesignOf(name).Spec.HitchHeight))
            {
                load.Log.Warning("Trailer hitch not found on vehicle");
                return;
            }

            var trailer = await factory.Bring(name, car.Transform.Pose);
            car.GetRequired<CarContainer>().AddAdditionalSpawnedObject(trailer.Object);
            tow.SyncTrailers(trailer);
        }
        catch (Exception failure) when (failure is not OperationCanceledException)
        {
            load.Log.Error(failure, $"Error loading trailer: {failure.Message}");
        }
    }

    private static bool Describes(SelectedCarContext context, string car) => car == context.baseCarId || car == context.variationId;

    internal static void SetGearboxType(VehicleController vehicle) =>
        vehicle.Transmission.SetManualGearbox(SettingsManager.Instance.GetCurrentSettings().Controls == (int)ControlsType.ManualGearbox);
}
