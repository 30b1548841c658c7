using Movaria.Game.Multiplayer.Missions;
using Movaria.Game.States;
using Movaria.Session;
using Movaria.Session.Links;
using Movaria.Session.Objects;
using Movaria.Session.Rooms;
using Movaria.Session.Wire;

namespace Movaria.Game.Tests.Multiplayer;

public sealed class MissionTests : IDisposable
{
    private readonly GameHost _game = new();
    private readonly RoomHost _rooms = new("1");
    private readonly NetSession _anna,
        _ben;
    private readonly MultiplayerMissionsManager _annas,
        _bens;

    public MissionTests()
    {
        _rooms.Open(new RoomOptions { Name = "town" });
        (_anna, _ben) = (Enter("Anna"), Enter("Ben"));
        StepUntil(() => _anna.Players.Count == 2 && _ben.Players.Count == 2);
        (_annas, _bens) = (new MultiplayerMissionsManager(_anna, _game.Log), new MultiplayerMissionsManager(_ben, _game.Log));
    }

    public void Dispose()
    {
        _rooms.Dispose();
        _game.Dispose();
    }

    /// <summary>Anna challenges Ben three times: he says no, nothing, and yes.</summary>
    [Fact]
    public void AChallengeLeadsBothIntoTheSameRace_OnlyIfItIsAccepted()
    {
        var races = new List<DragRaceConfiguration>();
        var challenger = new LobbyPlayer(_anna, _annas, races.Add, _game.Log);
        _ = new LobbyPlayer(_ben, _bens, races.Add, _game.Log);
        var answers = new List<InviteToLobbyResponse>();
        challenger.ChallengeToDragResponse += answers.Add;
        JoinLobbyRequest invitation = default;
        _bens.Invitations.InvitationReceived += request => invitation = request;

        Challenge(() => _bens.Invitations.ResolveInvitation(invitation.Id, accepted: false));
        Challenge(() => { });
        Assert.Equal([InviteToLobbyResponse.Decline, InviteToLobbyResponse.TimeOut], answers);
        // Nobody begins a race that wasn't agreed upon.
        _anna.Send(To.Player(_ben.LocalPlayer), new StartDragRaceCall(500, Guid.NewGuid(), 0));
        StepUntil(() => false, 1);
        Assert.Empty(races);

        Challenge(() => _bens.Invitations.ResolveInvitation(invitation.Id, accepted: true));
        Assert.Equal(InviteToLobbyResponse.Accept, answers[2]);
        Assert.Equal(2, races.Count);
        Assert.Equal(races[0], races[1]);
        Assert.Equal(500, races[0].Stake);

        void Challenge(Action answer)
        {
            invitation = default;
            var challenge = challenger.ChallengeToDragRace(_ben.LocalPlayer, 500);
            StepUntil(() => invitation.Id != default);
            Assert.Equal((_anna.LocalPlayer, 500, 20), (invitation.JoinInfo.Sender, invitation.JoinInfo.Stake, invitation.JoinInfo.TimeOut));
            answer();
            StepUntil(() => challenge.IsCompleted, 40);
            Assert.True(challenge.IsCompletedSuccessfully);
        }
    }

    [Fact]
    public void ALobbyTakesEachPlayerOnce_WhileThereIsRoom_AndCountsDown()
    {
        List<LobbyEventCall> heard = [];
        _bens.LobbyChanged += heard.Add;
        var lobby = new MissionLobby(_anna, new MissionLobbyParameters(MinPlayers: 2, MaxPlayers: 2, Countdown: 3), _annas.Invitations, _game.Log);
        PlayerId[] comers = [_anna.LocalPlayer, _anna.LocalPlayer, _ben.LocalPlayer, new PlayerId(99)];
        Assert.Equal([true, false, true, false], comers.Select(lobby.JoinLobby).ToArray());
        StepUntil(() => heard.Count == 2);
        Assert.Equal(
            [(LobbyEventType.IsThere, _anna.LocalPlayer), (LobbyEventType.Joined, _ben.LocalPlayer)],
            heard.Select(news => (news.Type, news.Player)).ToArray()
        );

        double begun = 0,
            done = 0;
        lobby.CountdownStarted += () => begun = _game.Time.RealNow;
        lobby.CountdownDone += () => done = _game.Time.RealNow;
        lobby.Countdown().Forget();
        StepUntil(() => done > 0);
        Assert.Equal(3, done - begun, tolerance: 0.1);
    }

    [Fact]
    public void WhoLeavesTheSessionLeavesItsLobbies_AndTheOthersHearOfIt()
    {
        var (lobby, ben) = (_annas.CreateLobby(MPMissionType.DragRace), _ben.LocalPlayer);
        Assert.True(_annas.JoinLobby(lobby, _anna.LocalPlayer) && _annas.JoinLobby(lobby, ben));
        StepUntil(() => false, 0.5f);
        List<LobbyEventCall> heard = [];
        _annas.LobbyChanged += heard.Add;

        _ben.Dispose();
        StepUntil(() => heard.Count > 0);
        Assert.Equal((LobbyEventType.Disconnected, ben), (heard.Single().Type, heard[0].Player));
        Assert.False(_annas.JoinLobby(lobby, ben) || _annas.JoinLobby(Guid.NewGuid(), _anna.LocalPlayer));
    }

    [Fact]
    public void WhoIsNoPlayerOrAlreadyThereIsRefused_AndTheLogSaysWhy()
    {
        var log = new List<string>();
        _game.Log.Written += entry => log.Add(entry.Message);
        var players = new LobbyPlayers(_anna, maxPlayers: 2, _game.Log);
        PlayerId nobody = new(99);

        Assert.True(players.TryToAddPlayer(_anna.LocalPlayer));
        Assert.False(players.TryToAddPlayer(_anna.LocalPlayer));
        Assert.False(players.TryToAddPlayer(nobody));
        Assert.True(players.TryToAddPlayer(_ben.LocalPlayer));
        Assert.False(players.TryToAddPlayer(_ben.LocalPlayer));
        Assert.True(players.TryToRemovePlayer(_ben.LocalPlayer));
        Assert.False(players.TryToRemovePlayer(_ben.LocalPlayer));

        Assert.Equal(["Player is already in the lobby!", "The network player was null!", "The lobby is full!", "Player was not in lobby!"], log);
        Assert.Equal($"{_anna.LocalPlayer} ", $"{players}");
    }

    [Fact]
    public void ACancelledInvitationIsToldInThisGameOnly()
    {
        List<Guid> annas = [],
            bens = [];
        _annas.Invitations.InvitationCanceled += annas.Add;
        _bens.Invitations.InvitationCanceled += bens.Add;
        var request = Guid.NewGuid();

        _annas.Invitations.CancelInvitation(request);
        StepUntil(() => false, 1);

        Assert.Equal([request], annas);
        Assert.Empty(bens);
    }

    [Fact]
    public void AMissionKeepsWhatItIsGiven()
    {
        var data = new BaseMissionData { Players = [_anna.LocalPlayer], Rewards = [500] };
        var mission = new Errand();
        mission.Init(data);
        Assert.Same(data, mission.Data);
    }

    private sealed class Errand : BaseMultiplayerMission<BaseMissionData>
    {
        public BaseMissionData? Data => MissionData;
    }

    private void StepUntil(Func<bool> condition, float atMost = 5) =>
        _game.StepUntil(
            () =>
            {
                _rooms.Step(_game.Time.RealNow);
                _anna.Update(_game.Time.RealNow);
                _ben.Update(_game.Time.RealNow);
                return condition();
            },
            atMost
        );

    private NetSession Enter(string name)
    {
        var (player, room) = LocalLink.Pair();
        _rooms.Accept(room);
        return new NetSession(
            player,
            new SessionOptions
            {
                PlayerName = name,
                GameVersion = "1",
                Room = "town",
                Kinds = new ReplicaKinds(),
            }
        );
    }
}
