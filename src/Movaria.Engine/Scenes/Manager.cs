namespace Movaria.Engine.Scenes;

/// <summary>
/// A component that exists once in a game. <see cref="InitGO"/> makes one that outlives the scenes; one that a
/// scene adds by itself ends with that scene.
/// </summary>
public abstract class Manager<T> : Component
    where T : Manager<T>, new()
{
    /// <summary>The one of the game that runs on this thread; an error if there is none.</summary>
    public static T Instance => InstanceOrNull ?? throw new InvalidOperationException($"There is no {typeof(T).Name} now.");

    /// <summary>For callers that may come before it, or can do without.</summary>
    public static T? InstanceOrNull => GameHost.Current.World.Find<T>();

    public static T InitGO() => InitGO(new T());

    /// <summary>For a manager that needs settings before it wakes.</summary>
    protected static T InitGO(T manager)
    {
        if (InstanceOrNull is { } existing)
            return existing;

        var home = GameHost.Current.World.Create(typeof(T).Name);
        home.KeepAcrossScenes();
        return home.Add(manager);
    }
}
