using Movaria.Session;
using Movaria.Session.Wire;

namespace Movaria.Game.Multiplayer.Missions;

/// <summary>Who is in a <see cref="MissionLobby"/>: each player once, and nobody who isn't in the session.</summary>
internal sealed class LobbyPlayers(NetSession session, int maxPlayers, Log log)
{
    private readonly List<PlayerId> _players = [];

    public int MaxPlayers => maxPlayers;

    public int PlayersCount => _players.Count;

    public bool IsFull => PlayersCount >= MaxPlayers;

    public IReadOnlyList<PlayerId> Players => _players;

    public bool PlayerInLobby(PlayerId player) => _players.Contains(player);

    /// <summary>Whoever asks before knows why he may not come in: a refusal is a fault of the caller, and logged.</summary>
    public bool TryToAddPlayer(PlayerId player)
    {
        string? refusal =
            session.Find(player) is null ? "The network player was null!"
            : IsFull ? "The lobby is full!"
            : PlayerInLobby(player) ? "Player is already in the lobby!"
            : null;
        if (refusal is null)
            _players.Add(player);
        else
            log.Error(refusal);
        return refusal is null;
    }

    /// <summary>Also works for a player who has left the session.</summary>
    public bool TryToRemovePlayer(PlayerId player)
    {
        if (_players.Remove(player))
            return true;
        log.Error("Player was not in lobby!");
        return false;
    }

    public override string ToString() => string.Concat(_players.Select(player => $"{player} "));
}
