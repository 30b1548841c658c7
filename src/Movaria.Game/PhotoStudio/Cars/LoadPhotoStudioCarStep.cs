/*
 * Brings the selected car into the studio in two moments: BeginAhead tells the car factory which
 * asset to expect, and Run asks the set's spawner for the car and waits for it. A set without a
 * spawner ends the step quietly, while a missing address or a late car is logged.
 */
using Movaria.Game.Cars;
using Movaria.Game.Driving;
using Movaria.Game.Garage;
using Movaria.Game.Loading;

namespace Movaria.Game.PhotoStudio.Cars;

/// <summary>Puts the selected car on the set. If that fails, the studio opens without one.</summary>
internal sealed class LoadPhotoStudioCarStep : ILoadSceneStep
{
    private const float WaitLimit = 15;

    public void BeginAhead(LoadRun load)
    {
        if (CarsManager.Instance.GetVariation(Selection.VariationId) is { } car)
            load.Get<CarFactory>().Expect(car.Asset);
    }

    public async Task Run(LoadRun load)
    {
        if (load.World.Find<PhotoStudioCarSpawner>() is not { } spawner)
            return;
        if (!CarsManager.Instance.GetCarAddressSinglePlayer(Selection.VariationId, out string address))
        {
            load.Log.Error("Failed to get car address!");
            return;
        }

        bool isThere = false;
        // Subscribed before the car is asked for, so that one that comes at once isn't missed.
        spawner.CarSpawned += _ => isThere = true;
        spawner.SpawnCar(address, raiseEvent: true);
        if (!await Wait.Until(() => isThere, WaitLimit, load.Cancel))
            load.Log.Error($"The studio's car did not come within {WaitLimit} s");
    }

    private static GarageSpawnSelection Selection => LoadGarageCarStep.ResolveSelection(restrictToCars: false);
}
