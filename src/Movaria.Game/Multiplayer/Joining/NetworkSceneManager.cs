using Movaria.Game.Loading;
using Movaria.Game.Loading.Steps.Map;
using Movaria.Game.States;

namespace Movaria.Game.Multiplayer.Joining;

/// <summary>Loads the map of the room. All players name it by its place in <see cref="SceneNames.SCENES"/>.</summary>
internal sealed class NetworkSceneManager : ILoadSceneStep
{
    private readonly JoinedMapStep _load = new(map => new LoadSceneAssetStep(map, SceneMode.Single));

    /// <returns>Empty for a place outside of the table.</returns>
    public static string GetSceneName(int sceneRef) => sceneRef >= 0 && sceneRef < SceneNames.SCENES.Length ? SceneNames.SCENES[sceneRef] : "";

    public static bool IsScenePathOrNameEqual(Scene scene, string nameOrPath) => scene.Address == nameOrPath || scene.Name == nameOrPath;

    public async Task Run(LoadRun load)
    {
        string name = load.Configuration.SceneName;
        SceneNames.GetSceneIndex(name, out int sceneRef);
        load.Log.Info($"[NetworkSceneManager] LoadSceneCoroutine START sceneRef={sceneRef}");
        load.Log.Info($"[NetworkSceneManager] Loading sceneName={name}");
        await _load.Run(load);
        load.Log.Info($"[NetworkSceneManager] SceneLoaderManager finished for {name}");
    }
}
