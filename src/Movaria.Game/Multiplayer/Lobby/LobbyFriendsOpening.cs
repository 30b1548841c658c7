using Movaria.Engine.Playing;
using Movaria.Game.Menus;
using Movaria.Game.Online.Friends;
using Movaria.Game.Startup;
using Movaria.Services.Requests;

namespace Movaria.Game.Multiplayer.Lobby;

/// <summary>Friends who can be asked into a session, as its lobby shows them.</summary>
public sealed class LobbyFriendsOpening : Opening
{
    public override async Task Open(GameHost game)
    {
        await new GarageOpening().Open(game);
        game.World.Create("Lobby friends").Add(new Rows()).Open();
        await Wait.RealSeconds(Tempo.Panel.Seconds);
    }

    private sealed class Rows : BasePanel
    {
        [Inject]
        private SessionInvites _invites;

        [Inject]
        private Messenger _messenger;

        protected override Element Build()
        {
            // One of them has been asked already.
            _invites.AddInviteInQueue("Anna");
            var rows = new Column(Space.S);
            foreach (string name in (string[])["Anna", "Ben", "Konstantinopolis Jr."])
                rows.Add(new LobbyFriendItem(Friend(name), _invites, _messenger, Strings));
            return Overlay(new Panel(PanelLook.Solid).Holding(rows.Pad(Space.L)).Wide(560).Pin(Anchor.Center));
        }

        private static FriendData Friend(string name) =>
            new()
            {
                UserData = new UserData { ["userId"] = name, ["nickname"] = name },
            };
    }
}
