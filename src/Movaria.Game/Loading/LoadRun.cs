using Movaria.Game.States;

namespace Movaria.Game.Loading;

/// <summary>What the steps of one load work with.</summary>
/// <param name="Cancel">Set when a newer load takes over, or this one is given up: pass it to every wait.</param>
internal sealed record LoadRun(GameHost Game, CancellationToken Cancel)
{
    public World World => Game.World;

    public Log Log => Game.Log;

    public Assets Assets => Game.Get<Assets>();

    /// <summary>The state whose level this is.</summary>
    public BaseGameState Mode => GameStateManager.Instance.CurrentState!;

    public GameStateConfiguration Configuration => LevelManager.Instance.GameStateConfiguration;

    public T Get<T>()
        where T : notnull => Game.Get<T>();

    public async Task<Scene> LoadScene(string address, SceneMode mode)
    {
        var scene = await World.LoadScene(address, mode, Cancel);
        Log.Info($"[SCENE-LOADING] Scene loaded: {scene.Name} with mode {mode}");
        return scene;
    }

    public void Publish(Topic topic) => Get<Messenger>().Publish(topic);

    public void Publish<T>(Topic<T> topic, T content) => Get<Messenger>().Publish(topic, content);
}
