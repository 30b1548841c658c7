using Movaria.Engine.Window;
using Movaria.Game.Online;

namespace Movaria.Game.Loading.Steps.Map;

internal sealed class LoadSceneAssetStep(string sceneName, SceneMode loadMode) : ILoadSceneStep
{
    public async Task Run(LoadRun load)
    {
        FaultlogBreadcrumbs.SetScene(sceneName);
        load.Log.Info($"Starting to load scene: {sceneName}");
        var scene = await load.World.LoadScene(sceneName, loadMode, load.Cancel);
        load.Log.Info("Load process completed");
        load.World.ActiveScene = scene;
        load.Log.Info("Scene set as active");
        // Games without a display run side by side, and would stop each other.
        if (load.Get<Display>().Kind != DisplayKind.None)
            CollectGarbage();
    }

    // While driving the collector avoids full collections; now the old level is garbage and nobody feels a pause.
    private static void CollectGarbage()
    {
        const long muchRoom = 150 << 20;
        GC.Collect();
        // Making a map leaves a heap twice its size, which only this hands back to the system.
        if (GC.GetGCMemoryInfo().TotalCommittedBytes - GC.GetTotalMemory(forceFullCollection: false) > muchRoom)
            GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
    }
}
