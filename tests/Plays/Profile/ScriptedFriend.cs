using System.Text.Json.Nodes;
using Movaria.Game.Online;
using Movaria.Game.Online.Friends;
using Movaria.Services.Accounts;
using Movaria.Services.Clients;
using Movaria.Services.Requests;

namespace Movaria.Plays.Profile;

/// <summary>Somebody whom the player knows, and who asks him into rooms. His account is in the player's own game, so no server is needed.</summary>
internal sealed class ScriptedFriend
{
    private readonly Cloud _account;
    private readonly string _player;

    private ScriptedFriend(Cloud account, string player) => (_account, _player) = (account, player);

    /// <param name="me">The player's own way to the back end.</param>
    public static async Task<ScriptedFriend> Of(Player player, Cloud me)
    {
        var online = player.Game.Get<CloudChoice>();
        var account = new LocalCloud(new(() => online.Own!));
        await account.SignIn(new Installation());
        await me.SignIn(await online.FindInstallation());
        var pair = new SenderTargetRequestData { SenderUserId = account.UserId, TargetUserId = me.UserId };
        await account.Ask<JsonObject>("friends-sendFriendRequest", pair);
        await me.Ask<JsonObject>("friends-acceptFriendRequest", pair);
        return new ScriptedFriend(account, me.UserId);
    }

    public Task Invite(string room, string password = "") =>
        _account.Ask<JsonObject>(
            "friends-sendMultiplayerInvite",
            new RoomInvitation
            {
                SenderUserId = _account.UserId,
                TargetUserId = _player,
                Roomname = room,
                Roompass = password,
            }
        );
}
