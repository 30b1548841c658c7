/*
 * Loads one scene and makes it the active one. The breadcrumb is set before the load, so that a
 * fault during it already carries the scene's name.
 */
using Movaria.Game.Online;

namespace Movaria.Game.Loading.Steps.Map;

internal sealed class LoadSceneAssetStep(string sceneName, SceneMode loadMode) : ILoadSceneStep
{
    public async Task Run(LoadRun load)
    {
        FaultlogBreadcrumbs.SetScene(sceneName);
        load.Log.Info($"Starting to load scene: {sceneName}");
        var scene = await load.LoadScene(sceneName, loadMode);
        load.Log.Info("Load process completed");
        load.World.ActiveScene = scene;
        load.Log.Info("Scene set as active");
    }
}
