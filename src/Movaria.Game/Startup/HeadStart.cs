using System.Diagnostics;
using Movaria.Cars.Design;
using Movaria.Game.Cars;
using Movaria.Game.Cars.Ownership;
using Movaria.Game.City;
using Movaria.Game.Driving;
using Movaria.Game.Garage.Showroom;
using Movaria.Game.Loading;
using Movaria.Game.Saving;
using Movaria.Game.Startup.Intro;
using Movaria.Game.States;

namespace Movaria.Game.Startup;

/// <summary>
/// Prepares showroom and city before they are needed: both are generated in the background during the start, and the
/// city is uploaded in the spare time of each frame. Plays don't use it, since their clock waits for background work.
/// </summary>
public static class HeadStart
{
    /// <summary>With fewer, making the map would keep the player from the garage.</summary>
    private const int CoresToSpare = 4;

    private static bool HasLeftGarage => GameStateManager.InstanceOrNull is { CurrentState: not null, IsGarageState: false };

    // The garage must run smoothly; while it fades in, and once the player has left it, the city is all that counts.
    private static int MillisecondsAFrame => HasLeftGarage || LoadingScreenController.IsShowing ? 12 : 4;

    public static async Task Begin(GameHost game)
    {
        game.Get<HallMaker>().Get().Forget();
        bool isFirstStart = game.Get<GameOptions>().GreetsPlayer && game.Get<GameSessionInfo>().FirstGameSession;
        if (isFirstStart || Environment.ProcessorCount < CoresToSpare)
        {
            // The first picture goes first.
            await Wait.Until(() => LoadingScreenController.IsShowing || game.World.Find<IntroCutsceneScreen>() is not null, Wait.Forever);
            await Wait.NextFrame();
        }

        if (!isFirstStart)
            BeginCar(game).Forget();
        if (Environment.ProcessorCount < CoresToSpare)
            await SceneLoaderManager.Settled();

        var maps = game.Get<MapMaker>();
        MapData map;
        using (game.Busy.Take())
            map = await maps.Get(isFirstStart ? SceneNames.TUTORIAL : LevelManager.DEFAULT_MAP_NAME, isAhead: true);
        var models = await maps.ModelsOf(map);
        await Wait.Until(() => HasLeftGarage || !game.Get<PictureModule>().Covered.Any, Wait.Forever);
        var slice = Stopwatch.StartNew();
        foreach (float _ in models.Upload())
        {
            if (slice.ElapsedMilliseconds < MillisecondsAFrame)
                continue;
            await Wait.NextFrame();
            slice.Restart();
        }
    }

    /// <summary>The showroom waits longest for its car: it is begun as soon as the player's records can be read.</summary>
    private static async Task BeginCar(GameHost game)
    {
        await Wait.Until(() => game.Get<InternetTime>().IsInitialized, Wait.Forever);
        var designs = game.Get<CarDesigns>();
        await game.Dispatcher.InBackground(() => designs.All);
        var cars = game.Get<CarsDatabase>();
        string? selected = game.Get<OwnedCarInstanceResolver>().ResolveSelectedCar().GetFactoryVariationKey();
        if ((cars.FindVariation(selected) ?? cars.FindVariation(cars.StarterCar)) is { } car)
            game.Get<CarFactory>().Expect(car.Asset);
    }
}
