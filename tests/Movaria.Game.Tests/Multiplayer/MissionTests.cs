using Movaria.Game.Multiplayer.Missions;
using Movaria.Game.States;
using Movaria.Session;
using Movaria.Session.Links;
using Movaria.Session.Objects;
using Movaria.Session.Rooms;

namespace Movaria.Game.Tests.Multiplayer;

public sealed class MissionTests
{
    /// <summary>Anna challenges Ben three times: he says no, nothing, and yes.</summary>
    [Fact]
    public void AChallengeLeadsBothIntoTheSameRace_OnlyIfItIsAccepted()
    {
        using var game = new GameHost();
        using var rooms = new RoomHost("1");
        rooms.Open(new RoomOptions { Name = "town" });
        var (anna, ben) = (Enter("Anna"), Enter("Ben"));
        StepUntil(() => anna.Players.Count == 2 && ben.Players.Count == 2);
        var (annas, bens) = (new MultiplayerMissionsManager(anna, game.Log), new MultiplayerMissionsManager(ben, game.Log));
        var races = new List<DragRaceConfiguration>();
        var (challenger, challenged) = (new LobbyPlayer(anna, annas, races.Add, game.Log), new LobbyPlayer(ben, bens, races.Add, game.Log));
        var answers = new List<InviteToLobbyResponse>();
        challenger.ChallengeToDragResponse += answers.Add;
        JoinLobbyRequest invitation = default;
        bens.Invitations.InvitationReceived += request => invitation = request;

        Challenge(() => bens.Invitations.ResolveInvitation(invitation.Id, accepted: false));
        Challenge(() => { });
        Assert.Equal([InviteToLobbyResponse.Decline, InviteToLobbyResponse.TimeOut], answers);
        // Nobody begins a race that wasn't agreed upon.
        anna.Send(To.Player(ben.LocalPlayer), new StartDragRaceCall(500, Guid.NewGuid(), 0));
        StepUntil(() => false, 1);
        Assert.Empty(races);

        Challenge(() => bens.Invitations.ResolveInvitation(invitation.Id, accepted: true));
        Assert.Equal(InviteToLobbyResponse.Accept, answers[2]);
        Assert.Equal(2, races.Count);
        Assert.Equal(races[0], races[1]);
        Assert.Equal(500, races[0].Stake);

        void Challenge(Action answer)
        {
            invitation = default;
            var challenge = challenger.ChallengeToDragRace(ben.LocalPlayer, 500);
            StepUntil(() => invitation.Id != default);
            Assert.Equal((anna.LocalPlayer, 500, 20), (invitation.JoinInfo.Sender, invitation.JoinInfo.Stake, invitation.JoinInfo.TimeOut));
            answer();
            StepUntil(() => challenge.IsCompleted, 40);
            Assert.True(challenge.IsCompletedSuccessfully);
        }

        void StepUntil(Func<bool> condition, float atMost = 5) =>
            game.StepUntil(
                () =>
                {
                    rooms.Step(game.Time.RealNow);
                    anna.Update(game.Time.RealNow);
                    ben.Update(game.Time.RealNow);
                    return condition();
                },
                atMost
            );

        NetSession Enter(string name)
        {
            var (player, room) = LocalLink.Pair();
            rooms.Accept(room);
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
}
