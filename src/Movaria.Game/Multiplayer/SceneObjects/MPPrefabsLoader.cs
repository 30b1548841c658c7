using Movaria.Game.States;

namespace Movaria.Game.Multiplayer.SceneObjects;

/// <summary>
/// Brings into a scene what only a drive with others needs. What stands on a map of its own is a <c>MapFitting</c>. The
/// game's maps have nothing of that kind; this is for a scene that is put together from templates.
/// </summary>
internal sealed class MPPrefabsLoader : Component
{
    private bool _loaded;

    /// <summary>The addresses of the templates.</summary>
    public required IReadOnlyList<string> Prefabs { get; init; }

    /// <summary>Once, in whatever mode.</summary>
    public void TryLoad()
    {
        if (_loaded)
            return;

        _loaded = true;
        foreach (string prefab in Prefabs)
            World.Spawn(prefab);
    }

    protected override void OnStarted()
    {
        if (GameStateManager.Mode is MultiplayerGameState)
            TryLoad();
    }
}
