using Movaria.Game.Loading;

namespace Movaria.Game.States;

/// <summary>One thing that the player can be doing. Entering a state is what starts a level.</summary>
public abstract class BaseGameState(GameStateManager manager, GameStateID id)
{
    public GameStateID ID => id;

    protected static GameHost Game => GameHost.Current;

    protected static GameStateConfiguration Configuration => LevelManager.Instance.GameStateConfiguration;

    protected GameStateManager GameStateManager => manager;

    public abstract void OnEnterState();

    public virtual void Tick(float deltaTime) { }

    public virtual void OnExitState() { }

    protected static void LoadConfiguredScene() => SceneLoaderManager.LoadScene(Configuration.SceneName, stopAllAudio: false).Forget();
}

/// <summary>A state that may refuse to be entered. It tells the player why by itself.</summary>
public interface IStateEnterGuard
{
    Task<bool> CanEnterStateAsync();
}
