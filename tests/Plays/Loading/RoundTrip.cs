/*
 * Leads one game through the start, a free ride at night, a restart in place, the way back to the
 * menu and a map that can't be loaded. Each step begins where the last one ended: the drive needs
 * the garage's menu, the restart needs the car that was driven off, and the failing load needs the
 * menu with the loader at rest. Accelerating serves as the proof that a car can be driven, before
 * and after the restart.
 */
using Movaria.Game.City.Respawn;
using Movaria.Game.Driving.Keys;
using Movaria.Game.FreeRide;
using Movaria.Game.Loading;
using Movaria.Game.Startup;
using Movaria.Game.States;
using Movaria.Plays.Driving;

namespace Movaria.Plays.Loading;

/// <summary>A new player's way, by the buttons: start, garage, a drive at night, back; then a map that can't be loaded.</summary>
internal sealed class RoundTrip : Play
{
    private static LevelManager Level => LevelManager.Instance;

    public override async Task Run(Player player)
    {
        await Start(player);
        await DriveOff(player);
        await RestartInPlace(player);

        await player.Press(Key.Escape);
        await player.Click("MainMenu");
        await player.Click("PopupYes");
        // Seeing the menu isn't enough: the next step starts another load, so this one must have
        // ended.
        await player.Until("the menu is back", () => player.Sees("Singleplayer") && !SceneLoaderManager.IsRunning);
        await FailToLoad(player);
    }

    private static async Task Start(Player player)
    {
        var start = player.Open<StartOpening>();
        HeadStart.Begin(player.Game).Forget();
        await player.Until("the loading screen is there at once", () => LoadingScreenController.IsShowing, atMost: 0.1f);
        await player.Picture("first-picture");
        await start;
        await player.Wait(1);
        player.Check("the garage is the first state", GameStateManager.Instance.IsGarageState && !LoadingScreenController.IsShowing);
    }

    private static async Task DriveOff(Player player)
    {
        foreach (string button in (string[])["Singleplayer", "FreeRide", "Night"])
            await player.Click(button);
        await player.Click("Drive");
        await player.Wait(0.5f);
        await player.Picture("loading");
        // Pressed during the load, but judged only when the loader has settled and the loading
        // screen no longer hides what was opened.
        await player.Press(Key.Escape);
        await SceneLoaderManager.Settled();
        player.Check("Escape has opened nothing behind the loading screen", !player.Sees("Resume"));
        await Accelerate(player, "the car drives");
        player.Check("the city is heard", !(await player.Listen(0.5f)).IsSilent);
        await player.Picture("city");
    }

    private static async Task RestartInPlace(Player player)
    {
        // Kept so that the old car can be told from the new one: after the reload it must be dead,
        // and the current car within a metre of the spawn point.
        var first = Level.PlayerCar;
        await SceneLoaderManager.HotReloadMission();
        player.Check("a new car stands at the start", !first.IsAlive && Vector3.Distance(Level.CarPosition, SpawningSystem.SpawnPoint!.Position) < 1);
        await Accelerate(player, "the new car drives");
        await player.Picture("restarted");
    }

    private static async Task FailToLoad(Player player)
    {
        // Both errors are announced before the load that brings them about.
        player.ExpectInLog("The level could not be loaded");
        player.ExpectInLog("ERROR LOADING MINIMAP");
        Level.SetMap("Atlantis");
        GameStateManager.Instance.Enter<FreeRoamGameState>();
        await player.Until("the player is told", () => player.Sees("PopupMessage"));
        await player.Wait(0.7f);
        await player.Picture("failed");
        await player.Click("PopupYes");
        await player.Click("Singleplayer");
    }

    private static async Task Accelerate(Player player, string what)
    {
        player.Hold(DrivingAction.Throttle);
        // While there is no living car the speed is null, and null > 20 is false, so the wait
        // simply goes on up to its limit.
        await player.Until(what, () => Level.PlayerCar.Alive?.SpeedKmh > 20, atMost: 10);
        player.Release(DrivingAction.Throttle);
    }
}
