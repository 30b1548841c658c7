using System.Diagnostics;
using Movaria.Game.City;
using Movaria.Game.Loading;
using Movaria.Game.States;

namespace Movaria.Game.Startup;

/// <summary>
/// Has the city ready when the player drives off: it is made beside the start, and uploaded behind the menus. For the
/// real clock only; a script would just wait for it.
/// </summary>
public static class HeadStart
{
    /// <summary>With fewer, making the map would keep the player from the garage.</summary>
    private const int CoresToSpare = 4;

    public static async Task Begin(GameHost game)
    {
        await Wait.EndOfFrame();
        if (Environment.ProcessorCount < CoresToSpare)
            await SceneLoaderManager.Settled();

        var maps = game.Get<MapMaker>();
        var map = await maps.Get(LevelManager.DEFAULT_MAP_NAME);
        await Wait.Until(static () => HasLeftFirstLoad, Wait.Forever);

        var slice = Stopwatch.StartNew();
        foreach (float _ in maps.ModelsOf(map).Upload())
        {
            // The menus must stay smooth; the loading screen needs less of a frame.
            if (slice.ElapsedMilliseconds < (SceneLoaderManager.IsLoading ? 12 : 3))
                continue;
            await Wait.NextFrame();
            slice.Restart();
        }
    }

    private static bool HasLeftFirstLoad =>
        GameStateManager.InstanceOrNull is { CurrentState: not null } states && (states.PreviousState is not null || !SceneLoaderManager.IsRunning);
}
