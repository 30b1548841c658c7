using Movaria.Session;
using Movaria.Session.Objects;
using Movaria.Session.Wire;

namespace Movaria.Game.Multiplayer.Missions;

/// <param name="TimeOut">Seconds that an invited player has to answer.</param>
/// <param name="Countdown">Seconds before a mission begins.</param>
internal sealed record MissionLobbyParameters(int MinPlayers, int MaxPlayers, int TimeOut = 10, int Countdown = 0);

internal enum InviteToLobbyResponse
{
    Accept,
    Decline,
    TimeOut,
    Error,
}

internal sealed record InviteToLobbyResult(InviteToLobbyResponse Response, string? ErrorMessage = null);

/// <summary>
/// Players of one session who gather for something that they do together. It lives with the player who has made it. So far only
/// a <see cref="LobbyPlayer"/> makes one.
/// </summary>
internal sealed class MissionLobby(NetSession session, MissionLobbyParameters parameters, InvitationController invitations, Log log)
{
    /// <summary>News take a while in both directions.</summary>
    private const float LatencyInvitationExpiryBuffer = 5;

    private readonly LobbyPlayers _players = new(session, parameters.MaxPlayers, log);

    public event Action? CountdownStarted;

    public event Action? CountdownDone;

    public Guid SessionID { get; } = Guid.NewGuid();

    public IReadOnlyList<PlayerId> Players => _players.Players;

    public bool IsFull => _players.IsFull;

    public bool JoinLobby(PlayerId player)
    {
        if (session.Find(player) is null || IsFull || _players.PlayerInLobby(player) || !_players.TryToAddPlayer(player))
            return false;
        foreach (var member in Players)
        {
            if (member != player)
                Tell(player, LobbyEventType.IsThere, member);
            Tell(member, LobbyEventType.Joined, player);
        }

        return true;
    }

    /// <param name="type">Whether he wanted to leave, or is gone.</param>
    public void LeaveLobby(PlayerId player, LobbyEventType type = LobbyEventType.Left)
    {
        if (!_players.TryToRemovePlayer(player))
            return;
        foreach (var member in Players)
            Tell(member, type, player);
    }

    /// <summary>Admits the player if he says yes in time.</summary>
    public async Task<InviteToLobbyResult> InvitePlayer(PlayerId receiver, int stake)
    {
        if (session.Find(receiver) is null)
            return new InviteToLobbyResult(InviteToLobbyResponse.Error, "Receiver was null!");
        var info = new JoinLobbyInfo(session.LocalPlayer, receiver, SessionID, stake, parameters.TimeOut);
        using var end = new CancellationTokenSource();
        var answer = invitations.InviteToLobby(info, end.Token);
        bool isAnswered = await Wait.Until(() => answer.IsCompleted, parameters.TimeOut + LatencyInvitationExpiryBuffer);
        end.Cancel();
        bool isAccepted = await answer;
        return new InviteToLobbyResult(
            !isAnswered ? InviteToLobbyResponse.TimeOut
            : !isAccepted ? InviteToLobbyResponse.Decline
            : JoinLobby(receiver) ? InviteToLobbyResponse.Accept
            : InviteToLobbyResponse.Error
        );
    }

    public async Task Countdown()
    {
        CountdownStarted?.Invoke();
        await Wait.RealSeconds(parameters.Countdown);
        CountdownDone?.Invoke();
    }

    private void Tell(PlayerId member, LobbyEventType type, PlayerId about) =>
        session.Send(To.Player(member), new LobbyEventCall(SessionID, type, about));
}
