using Movaria.Game.States;

namespace Movaria.Game.Loading.Steps.Frontend;

/// <summary>Ends when the loading screen covers the window. It takes over one that an earlier run has left.</summary>
internal sealed class ShowLoadingScreenStep(bool instant) : ILoadSceneStep
{
    public async Task Run(LoadRun load)
    {
        if (!LoadingScreenController.IsShowing)
            load.World.Unload(await load.LoadScene(SceneNames.LOADING_SCREEN_SCENE, SceneMode.Additive));

        load.Log.Info($"LOADING-SCREEN Starts at: {load.Game.Time.RealNow:0.###}");
        await LoadingScreenController.Instance.Show(instant, load.Cancel);
        load.Log.Info($"LOADING-SCREEN Ends at: {load.Game.Time.RealNow:0.###}");
    }
}
