using Movaria.Game.Multiplayer.DragRace;
using Movaria.Game.States;
using Movaria.Session;
using Movaria.Session.Objects;
using Movaria.Session.Wire;

namespace Movaria.Game.Multiplayer.Missions;

/// <summary>
/// Challenges another player to a drag race in a room of their own. Both get the same room, stake and track, and then go
/// there. In a session players race on the city's own strip, so no screen leads here: it is for a menu that offers a race away
/// from the city.
/// </summary>
internal sealed class LobbyPlayer
{
    /// <summary>The other one hears of the race before this player leaves the session.</summary>
    private const float WaitForRpcSeconds = 0.5f;

    private readonly Action<DragRaceConfiguration> _start;
    private readonly Log _log;

    /// <param name="start">Takes the player to the race.</param>
    public LobbyPlayer(NetSession session, MultiplayerMissionsManager missions, Action<DragRaceConfiguration> start, Log log)
    {
        (Session, Missions, _start, _log) = (session, missions, start, log);
        session.On<StartDragRaceCall>(StartDragRace);
    }

    public event Action<InviteToLobbyResponse>? ChallengeToDragResponse;

    public NetSession Session { get; }

    public MultiplayerMissionsManager Missions { get; }

    public async Task ChallengeToDragRace(PlayerId target, int stake)
    {
        string? refusal =
            !DragRaceChallengeEligibility.CanInitiatorChallenge(Session, Session.LocalPlayer)
                ? "LobbyPlayer: Cannot challenge another player while the local active car is listed for sale."
            : !DragRaceChallengeEligibility.CanTargetBeChallenged(Session, target)
                ? "LobbyPlayer: Cannot challenge a player whose active car is listed for sale."
            : null;
        if (refusal is not null)
        {
            _log.Warning(refusal);
            ChallengeToDragResponse?.Invoke(InviteToLobbyResponse.Error);
            return;
        }

        var lobby = Missions.CreateLobby(MPMissionType.DragRace);
        Missions.JoinLobby(lobby, Session.LocalPlayer);
        var result = await Missions.InviteToLobby(lobby, target, stake);
        ChallengeToDragResponse?.Invoke(result.Response);
        if (result.Response != InviteToLobbyResponse.Accept)
            return;

        var race = new StartDragRaceCall(stake, Guid.NewGuid(), Chance.Of("drag track").Next(2));
        Session.Send(To.Player(target), race);
        await Wait.RealSeconds(WaitForRpcSeconds);
        Start(race);
    }

    /// <summary>Only from whom this player has said yes to, and for the stake that was agreed.</summary>
    private void StartDragRace(PlayerId sender, StartDragRaceCall race)
    {
        if (Missions.Invitations.Accepted is not { } agreed || agreed.Sender != sender || agreed.Stake != race.Stake)
            return;
        Missions.Invitations.Accepted = null;
        Start(race);
    }

    private void Start(StartDragRaceCall race) => _start(new DragRaceConfiguration(race.Stake, default, $"{race.DragRoomId}", race.TrackIndex));
}
