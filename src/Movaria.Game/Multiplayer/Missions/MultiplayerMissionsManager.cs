/*
 * Keeps the lobbies made here in a dictionary under their SessionID and passes calls that name a
 * Guid on to the MissionLobby behind it. CreateLobby has to come first, since JoinLobby and
 * InviteToLobby look up its Guid through Find. Lobby events from the session go another way,
 * through Hear to LobbyChanged, and don't touch the dictionary.
 */
using Movaria.Session;
using Movaria.Session.Wire;

namespace Movaria.Game.Multiplayer.Missions;

internal enum MPMissionType
{
    DragRace,
}

/// <summary>
/// The lobbies that this player has made in one session, and what he hears of those of others. A part of <see cref="LobbyPlayer"/>.
/// </summary>
internal sealed class MultiplayerMissionsManager
{
    private const string LOBBY_GUID_INVALID = "There was no lobby with the given Guid!";

    /// <summary>
    /// With 20 seconds to answer instead of the default 10, MissionLobby.InvitePlayer waits up to
    /// 20 + 5 = 25.
    /// </summary>
    private static readonly MissionLobbyParameters DragRace = new(MinPlayers: 2, MaxPlayers: 2, TimeOut: 20);

    private readonly NetSession _session;
    private readonly Log _log;
    private readonly Dictionary<Guid, MissionLobby> _lobbies = [];

    public MultiplayerMissionsManager(NetSession session, Log log)
    {
        (_session, _log, Invitations) = (session, log, new InvitationController(session, log));
        session.On<LobbyEventCall>((_, call) => Hear(call));
        session.PlayerLeft += (player, _) => Remove(player.Id);
    }

    /// <summary>Somebody has come into a lobby in which this player is, or has left it.</summary>
    public event Action<LobbyEventCall>? LobbyChanged;

    public InvitationController Invitations { get; }

    /// <summary>
    /// The new lobby starts without players: its maker, too, gets in only through JoinLobby.
    /// </summary>
    public Guid CreateLobby(MPMissionType type)
    {
        var parameters = type == MPMissionType.DragRace ? DragRace : throw new ArgumentOutOfRangeException(nameof(type));
        var lobby = new MissionLobby(_session, parameters, Invitations, _log);
        _lobbies.Add(lobby.SessionID, lobby);
        return lobby.SessionID;
    }

    /// <summary>
    /// An unknown Guid is logged by Find and gives false, as does a lobby that turns the player
    /// down.
    /// </summary>
    public bool JoinLobby(Guid lobby, PlayerId player) => Find(lobby)?.JoinLobby(player) ?? false;

    public async Task<InviteToLobbyResult> InviteToLobby(Guid lobby, PlayerId receiver, int stake) =>
        Find(lobby) is { } found
            ? await found.InvitePlayer(receiver, stake)
            : new InviteToLobbyResult(InviteToLobbyResponse.Error, LOBBY_GUID_INVALID);

    private void Hear(LobbyEventCall call)
    {
        // Other types, such as Left and Disconnected, go unlogged but still reach LobbyChanged.
        if (call.Type == LobbyEventType.Joined)
            _log.Info($"Player {call.Player} joined the lobby");
        else if (call.Type == LobbyEventType.IsThere)
            _log.Info($"Inside Adding Existing player {call.Player}");
        LobbyChanged?.Invoke(call);
    }

    private MissionLobby? Find(Guid id)
    {
        if (_lobbies.TryGetValue(id, out var lobby))
            return lobby;
        _log.Error(LOBBY_GUID_INVALID);
        return null;
    }

    private void Remove(PlayerId player)
    {
        // LeaveLobby changes a lobby's players and not _lobbies, so it can be called while the
        // query is still running.
        foreach (var lobby in _lobbies.Values.Where(lobby => lobby.Players.Contains(player)))
            lobby.LeaveLobby(player, LobbyEventType.Disconnected);
    }
}
