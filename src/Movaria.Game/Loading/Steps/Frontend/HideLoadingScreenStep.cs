using Movaria.Engine.Window;
using Movaria.Game.Core;
using Movaria.Game.Driving;
using Movaria.Game.Economy;
using Movaria.Game.Lessons.Career;
using Movaria.Game.States;

namespace Movaria.Game.Loading.Steps.Frontend;

/// <summary>Hands the finished level to the player.</summary>
internal sealed class HideLoadingScreenStep : ILoadSceneStep
{
    private const int SportsMode = 1;

    public async Task Run(LoadRun load)
    {
        // Games without a display run side by side, and would stop each other.
        if (load.Get<Display>().Kind != DisplayKind.None)
            CollectGarbage();
        var screen = LoadingScreenController.Instance;
        await screen.Hide(load.Cancel);
        if (LevelManager.Instance.PlayerCar.Alive is { } car)
            PrepareCar(car, load);
        StoreMoneyOnStart(load.Configuration);
        load.Publish(Topics.Level.LEVEL_INIT_COMPLETE);
        screen.Object.DestroyNow();
    }

    // While driving the collector avoids full collections; now the old level is garbage and nobody feels a pause.
    private static void CollectGarbage()
    {
        const long muchRoom = 60 << 20;
        GC.Collect();
        // Making a map leaves a heap twice its size, which only this hands back to the system.
        if (GC.GetGCMemoryInfo().TotalCommittedBytes - GC.GetTotalMemory(forceFullCollection: false) > muchRoom)
            GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
    }

    // In missions and free rides starting the engine is the player's business.
    private static void PrepareCar(VehicleController car, LoadRun load)
    {
        var state = load.Configuration.GameStateID;
        if (state is not (GameStateID.Garage or GameStateID.Missions or GameStateID.FreeRide))
            car.Engine.StartAtOnce();

        if (state is GameStateID.Race or GameStateID.DragRace && car.DriveModes.Names.Count > SportsMode)
        {
            car.DriveModes.Index = SportsMode;
            load.Publish(Topics.Car.UPDATE_DRIVE_MODE, SportsMode);
        }
    }

    // The result screen counts up from these.
    private static void StoreMoneyOnStart(GameStateConfiguration configuration)
    {
        configuration.CoinsOnLevelStart = GameEconomyManager.Instance.GetCoins();
        configuration.MoneyOnLevelStart = GameEconomyManager.Instance.GetMoney();
        configuration.StarsOnLevelStart = ProgressionMissionManager.Instance.GetTotalStars();
    }
}
