namespace Movaria.Game.States;

/// <summary>
/// One thing that the player can be doing, and all that the rest of the game asks about it. Entering a state is what
/// starts a level. A new one is found by being there, and by default it is an ordinary drive: it overrides what differs.
/// </summary>
public abstract class BaseGameState(GameStateID id)
{
    public GameStateID ID => id;

    /// <summary>The name by which menus choose it.</summary>
    public virtual string Name => GetType().Name;

    /// <summary>How the menu of game modes offers it; null if it is entered in another way.</summary>
    public virtual ModeCard? Card => null;

    /// <summary>The key of the loading screen's headline.</summary>
    public virtual string TitleKey => "SINGLEPLAYER";

    /// <summary>False where others drive on while this player is in a menu.</summary>
    public virtual bool PausesTime => true;

    /// <summary>The player goes where he likes: there is no goal, so nothing to start again.</summary>
    public virtual bool RoamsFreely => false;

    public virtual bool CanRestart => !RoamsFreely;

    /// <summary>False keeps the lamp of the belt dark.</summary>
    public virtual bool MindsSeatBelt => true;

    /// <summary>Others drive and walk in the streets. Without them, nobody has to be made.</summary>
    public virtual bool HasTraffic => true;

    /// <summary>The player may leave the car and walk.</summary>
    public virtual bool LetsPlayerWalk => false;

    /// <summary>The key of what the player loses by leaving; null for nothing.</summary>
    public virtual string? LeaveWarningKey => null;

    /// <summary>
    /// The rules of the road count. The HUD reminds of the belt and the speed limit, and a foot that stays on the brake
    /// waits at a light instead of reversing.
    /// </summary>
    public virtual bool JudgesDriving => false;

    /// <summary>An open road, where the high beam belongs on.</summary>
    public virtual bool IsOnHighway => false;

    /// <summary>Fuel runs out, and damage and dirt stay.</summary>
    public virtual bool WearsCar => false;

    /// <summary>The pumps, garages and car washes of the map are open.</summary>
    public virtual bool HasServices => WearsCar;

    /// <summary>Trailers stand at the kerbs, and the player may couple them as he likes.</summary>
    public virtual bool HasTrailers => false;

    /// <summary>The way counts for the player's total distance.</summary>
    public virtual bool CountsDistance => true;

    /// <summary>False leaves starting the engine to the player.</summary>
    public virtual bool StartsEngine => true;

    public virtual bool StartsInSportsMode => false;

    /// <summary>Says again what an experienced player is told only once.</summary>
    public virtual bool TeachesControls => false;

    /// <summary>Somebody beside the player reminds him of the belt, so that the HUD needn't.</summary>
    public virtual bool HasInstructor => false;

    /// <summary>An opening shot is still to come or running; the level holds back what would disturb it.</summary>
    public virtual bool AwaitsOpeningShot => false;

    /// <summary>Beginning and end of its levels go into the event log.</summary>
    public virtual bool LogsLevels => true;

    /// <summary>The state itself tells the event log that the player has left, whichever way he went.</summary>
    public virtual bool LogsOwnEnd => false;

    /// <summary>What the event log calls it.</summary>
    public virtual string PlayMode => $"{ID}";

    /// <summary>The number of the running lesson or track in the event log; 0 for none.</summary>
    public virtual int Route => 0;

    /// <summary>
    /// The action that opens the menu from which this state is entered, and to which the player comes back. Null for the
    /// main menu.
    /// </summary>
    public virtual Enum? EnteredBy => null;

    protected static GameHost Game => GameHost.Current;

    protected static GameStateConfiguration Configuration => LevelManager.Instance.GameStateConfiguration;

    protected static GameStateManager GameStateManager => GameStateManager.Instance;

    /// <summary>What is played when the player has planned this: a mode or a lesson may have a map, a car or a time of its own.</summary>
    public virtual Journey Decide(Journey plan) => plan;

    public abstract void OnEnterState();

    /// <summary>From the beginning, where <see cref="CanRestart"/> allows it.</summary>
    public virtual Task Restart() => Task.CompletedTask;

    public virtual void Tick(float deltaTime) { }

    public virtual void OnExitState() { }

    /// <summary>The player leaves it through the pause menu, before its end.</summary>
    public virtual void OnGivenUp() { }

    /// <summary>Adds what it shows besides the driving HUD.</summary>
    /// <param name="container">The root of HUD and car, made anew with each level.</param>
    public virtual void AddScreens(SceneObject container) { }
}

/// <summary>A state that may refuse to be entered. It tells the player why by itself.</summary>
public interface IStateEnterGuard
{
    /// <param name="givenUp">Cancelled when the player doesn't want to go there any more. Then he must not be shown the answer.</param>
    Task<bool> CanEnterStateAsync(CancellationToken givenUp);
}

/// <summary>
/// A game mode as the menu offers it. Choosing it opens the screen that names the mode's <see cref="GameStateID"/> in
/// its <c>OpenedBy</c>.
/// </summary>
/// <param name="Place">The cards stand in this order.</param>
/// <param name="TextKey">The key of its name; with "_NOTE" that of a sentence about it.</param>
public sealed record ModeCard(int Place, string Picture, Symbol Symbol, string TextKey);
