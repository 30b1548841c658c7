using Movaria.Game.Livery;
using Movaria.Game.Looks;
using Movaria.Game.Multiplayer.Joining;
using Movaria.Game.Multiplayer.Players;
using Movaria.Game.States;

namespace Movaria.Game.Multiplayer.Vehicles;

/// <summary>Gives every car of a session its owner's look.</summary>
internal sealed class CarCustomizationSync(NetworkSessionManager sessions, Log log)
    : LookExchange<CarAppearance>(1, CarAppearance.LongestMessage, sessions, log)
{
    public const float FETCH_DATA_TIMEOUT = 10;

    public async Task<CarAppearance?> Fetch(NetworkCar car, CancellationToken cancel)
    {
        var look = await Ask(car, FETCH_DATA_TIMEOUT, cancel);
        if (look is null)
            Log.Info($"CarCustomizationSync: Timed out after {FETCH_DATA_TIMEOUT}s waiting for customization data on {car.Variation}.");
        return look;
    }

    protected override byte[]? Write() => LevelManager.Instance.PlayerCar.Alive is { } car ? LookOf(car.Object).Write() : null;

    protected override CarAppearance? Read(byte[] message) => CarAppearance.Read(message);

    private CarAppearance LookOf(SceneObject car)
    {
        var vehicle = car.GetRequired<BaseCustomizableVehicle>();
        var parts = new Cars.Ownership.CarPartCollection();
        vehicle.FillInstalledPartsIntoCollection(parts);
        return new CarAppearance(
            parts,
            vehicle.VehiclePaintController.GetCarPaintData(),
            vehicle.VehiclePlateController.GetCarPlateData(),
            car.Get<LiveryTarget>()?.ReadWornProject()
        );
    }
}
