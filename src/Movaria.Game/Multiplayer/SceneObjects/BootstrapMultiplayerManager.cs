using Movaria.Session.Scenes;

namespace Movaria.Game.Multiplayer.SceneObjects;

/// <summary>
/// The root for shared things that belong to no map: they stay when the scene changes. All that the game shares belongs to a
/// map or a player; this is for what doesn't, such as a tournament's table.
/// </summary>
internal sealed class BootstrapMultiplayerManager : Component
{
    private IReadOnlyList<SharedObject> _childNetworkObjects = [];

    /// <summary>What hung on it when it started.</summary>
    public IReadOnlyList<SharedObject> GetNetworkObjects() => _childNetworkObjects;

    protected override void OnCreated() => Object.KeepAcrossScenes();

    protected override void OnStarted() => _childNetworkObjects = [.. Object.GetAllInChildren<SharedObject>()];
}
