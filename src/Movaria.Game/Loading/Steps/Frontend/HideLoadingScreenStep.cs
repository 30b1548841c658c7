/*
 * Sweeps up the old level if there was one, takes the loading screen away, then readies the car
 * and notes the balances before it announces the level. StepRunner recognises this step by its
 * type: steps after it that finish at once no longer cost a frame.
 */
using Movaria.Game.Driving;
using Movaria.Game.Economy;
using Movaria.Game.Progress;
using Movaria.Game.Saving;
using Movaria.Game.States;

namespace Movaria.Game.Loading.Steps.Frontend;

/// <summary>Hands the finished level to the player.</summary>
internal sealed class HideLoadingScreenStep : ILoadSceneStep
{
    private const int SportsMode = 1;

    public async Task Run(LoadRun load)
    {
        // The first level has no older one to clear away.
        if (GameStateManager.Instance.PreviousState is not null)
            load.Get<GarbageSweep>().Run();
        var screen = LoadingScreenController.Instance;
        await screen.Hide(load.Cancel);
        if (LevelManager.Instance.PlayerCar.Alive is { } car)
            PrepareCar(car, load);
        StoreMoneyOnStart(load.Configuration);
        load.Publish(Topics.Level.LEVEL_INIT_COMPLETE);
        // Comes last, so if Hide is cancelled the screen is left for the next run's
        // ShowLoadingScreenStep to take over.
        screen.Object.DestroyNow();
    }

    private static void PrepareCar(VehicleController car, LoadRun load)
    {
        if (load.Mode.StartsEngine)
            car.Engine.StartAtOnce();

        // Index 1 needs at least two modes; a car with only one keeps the mode it has.
        if (load.Mode.StartsInSportsMode && car.DriveModes.Names.Count > SportsMode)
        {
            car.DriveModes.Index = SportsMode;
            load.Publish(Topics.Car.UPDATE_DRIVE_MODE, SportsMode);
        }
    }

    private static void StoreMoneyOnStart(GameStateConfiguration configuration) =>
        configuration.NoteBalances(
            GameEconomyManager.Instance.GetMoney(),
            GameEconomyManager.Instance.GetCoins(),
            PersistentDataManager.Instance.GetDataHandler<ProgressDataHandler>().GetTotalStars()
        );
}
