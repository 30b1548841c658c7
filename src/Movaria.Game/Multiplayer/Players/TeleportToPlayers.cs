using Movaria.Game.Developer;

namespace Movaria.Game.Multiplayer.Players;

/// <summary>Visits everybody in the session, one after another.</summary>
internal sealed class TeleportToPlayers() : DeveloperTool("Next player")
{
    private int _teleportToIndex;

    public override bool IsOffered => Spawner.Players.Count > 0;

    private static NetworkPlayerSpawner Spawner => GameHost.Current.Get<NetworkPlayerSpawner>();

    public override void Run()
    {
        var players = Spawner.Players;
        if (players.Count == 0)
            return;
        _teleportToIndex = (_teleportToIndex + 1) % players.Count;
        // It finds no car for the player's own turn.
        GameHost.Current.Get<PlayerVisit>().TeleportTo(players[_teleportToIndex]);
    }
}
