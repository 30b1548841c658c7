using Movaria.Session;
using Movaria.Session.Objects;
using Movaria.Session.Wire;

namespace Movaria.Game.Multiplayer.Missions;

internal enum InvitationStatus : byte
{
    Accepted,
    Declined,
    Pending,
}

internal readonly record struct JoinLobbyRequest(Guid Id, JoinLobbyInfo JoinInfo, InvitationStatus Status);

/// <summary>
/// The invitations into lobbies that this player has sent, and those that he has yet to answer. A part of <see cref="LobbyPlayer"/>.
/// </summary>
internal sealed class InvitationController
{
    private readonly NetSession _session;
    private readonly Log _log;
    private readonly Dictionary<Guid, JoinLobbyRequest> _sent = [],
        _received = [];

    public InvitationController(NetSession session, Log log)
    {
        (_session, _log) = (session, log);
        session.On<InvitePlayerCall>(OnInvitationReceived);
        session.On<ResolveInvitationCall>(OnInvitationResolved);
    }

    public event Action<JoinLobbyRequest>? InvitationSent;

    public event Action<JoinLobbyRequest>? InvitationReceived;

    /// <summary>In this game only: the other player isn't told.</summary>
    public event Action<Guid>? InvitationCanceled;

    /// <summary>Waits for the answer. False also if nobody waits for it any more.</summary>
    public async Task<bool> InviteToLobby(JoinLobbyInfo info, CancellationToken cancel)
    {
        var request = new JoinLobbyRequest(Guid.NewGuid(), info, InvitationStatus.Pending);
        _sent[request.Id] = request;
        _session.Send(To.Player(info.Receiver), new InvitePlayerCall(request.Id, info.LobbyId, info.Stake, info.TimeOut));
        InvitationSent?.Invoke(request);
        try
        {
            await Wait.Until(() => _sent[request.Id].Status != InvitationStatus.Pending, Wait.Forever, cancel);
            return _sent[request.Id].Status == InvitationStatus.Accepted;
        }
        catch (OperationCanceledException)
        {
            return false;
        }
        finally
        {
            _sent.Remove(request.Id);
        }
    }

    public void CancelInvitation(Guid request) => InvitationCanceled?.Invoke(request);

    public void ResolveInvitation(Guid request, bool accepted)
    {
        if (!_received.Remove(request, out var invitation))
        {
            _log.Warning($"There was no invitation request with the id {request}");
            return;
        }

        _session.Send(To.Player(invitation.JoinInfo.Sender), new ResolveInvitationCall(request, accepted));
        if (accepted)
            Accepted = invitation.JoinInfo;
    }

    /// <summary>The latest that this player has said yes to: only its sender may begin its race.</summary>
    public JoinLobbyInfo? Accepted { get; set; }

    private void OnInvitationReceived(PlayerId sender, InvitePlayerCall call)
    {
        var info = new JoinLobbyInfo(sender, _session.LocalPlayer, call.LobbyId, call.Stake, call.TimeOut);
        // One of each player: whoever sends more replaces his own.
        foreach (var older in _received.Where(one => one.Value.JoinInfo.Sender == sender && one.Key != call.Request).ToList())
            _received.Remove(older.Key);
        var request = new JoinLobbyRequest(call.Request, info, InvitationStatus.Pending);
        if (_received.TryAdd(call.Request, request))
            InvitationReceived?.Invoke(request);
    }

    private void OnInvitationResolved(PlayerId sender, ResolveInvitationCall call)
    {
        if (_sent.TryGetValue(call.Request, out var request) && request.JoinInfo.Receiver == sender)
            _sent[call.Request] = request with { Status = call.Accepted ? InvitationStatus.Accepted : InvitationStatus.Declined };
    }
}
