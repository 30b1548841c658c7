/*
 * Films the changes between start, lesson, garage and free ride, and at last the quitting of the
 * game. Each change is handed over as a task already running, so that its pictures can be taken
 * meanwhile.
 */
using Movaria.Game.FreeRide;
using Movaria.Game.Lessons;
using Movaria.Game.Loading;
using Movaria.Game.Startup;

namespace Movaria.Plays.Loading;

/// <summary>Pictures in a row of every change of state, for the eye: none may be a leap.</summary>
internal sealed class Transitions : Play
{
    private const int Pictures = 5;

    public override bool RunsInCi => false;

    public override bool Quits => true;

    public override async Task Run(Player player)
    {
        await Follow(player, "start", player.Open<StartOpening>());
        await Follow(player, "lesson", player.Open<LessonOpening>());
        await Follow(player, "restart", SceneLoaderManager.HotReloadMission());
        await Follow(player, "garage", player.Open<GarageOpening>());
        await Follow(player, "free-ride", player.Open<FreeRideOpening>());
        await player.Open<GarageOpening>();

        await player.Click("Exit");
        await player.Click("Quit");
        await Film(player, "quit");
        player.Check("the game ends", player.Game.IsQuitting);
    }

    /// <summary>
    /// The change is awaited only after the loading screen has begun to go, so its way in and out
    /// are both filmed while it may still be running. An exception in it comes to light at that
    /// await.
    /// </summary>
    private static async Task Follow(Player player, string name, Task change)
    {
        var covered = player.Game.Get<PictureModule>().Covered;
        await Film(player, $"{name}-in");
        await player.Until($"{name}: the loading screen begins to go", () => !covered.Any, atMost: 60);
        await Film(player, $"{name}-out");
        await change;
        await Film(player, $"{name}-after");
        await player.Wait(1);
    }

    private static async Task Film(Player player, string name)
    {
        // Five pictures with a wait of 0.06 after each span about 0.3 in all.
        for (int i = 0; i < Pictures; i++)
        {
            await player.Picture(name);
            await player.Wait(0.06f);
        }
    }
}
