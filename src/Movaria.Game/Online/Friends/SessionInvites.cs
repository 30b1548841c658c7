/*
 * Collects friends to be invited and asks them once a room exists. AddInviteInQueue stores user
 * ids, and SendQueued empties the queue and starts two calls for each friend: the room invitation
 * and then the push message built from SessionInvitePush. The message has its own validator, which
 * adds checks of the room to those of the base. Apart from that, GameInviteTypeExtensions
 * translates between invite types and their names.
 */
using System.Text.Json.Serialization;
using Movaria.Game.Online.Accounts;
using Movaria.Services.Requests;

namespace Movaria.Game.Online.Friends;

public enum GameInviteType
{
    FRIEND_REQUEST = 0,
    UNKNOWN = 1,
}

public static class GameInviteTypeExtensions
{
    private const string FriendRequest = "friend_request";

    /// <summary>The name that goes to the back end.</summary>
    public static string Get(this GameInviteType type) => type == GameInviteType.FRIEND_REQUEST ? FriendRequest : "";

    /// <summary>
    /// The comparison is exact, so "Friend_Request" gives UNKNOWN like every other text that
    /// differs.
    /// </summary>
    public static GameInviteType Get(string text) => text == FriendRequest ? GameInviteType.FRIEND_REQUEST : GameInviteType.UNKNOWN;
}

/// <summary>The message that pops up at a friend's when he is invited into a session.</summary>
public static class SessionInvitePush
{
    public const string MultiplayerInviteType = "multiplayer_invite";

    /// <param name="RoomPass">Empty for an open room.</param>
    public sealed record MultiplayerInviteData(
        [property: JsonPropertyName("roomname")] string? RoomName,
        [property: JsonPropertyName("roompass")] string? RoomPass
    );

    public sealed record RequestData : SendPushNotification.RequestData
    {
        /// <summary>Whatever the caller says.</summary>
        public override string? PushType
        {
            get => MultiplayerInviteType;
            // Drops an assigned value instead of throwing, so an initializer that sets PushType
            // compiles and the constant still holds.
            init { }
        }

        public MultiplayerInviteData? PushData { get; init; }
    }

    public class RequestDataValidator : SendPushNotification.RequestDataValidator<RequestData>
    {
        /// <summary>
        /// This name and RoomName serve only the wording of the exceptions; a derived validator can
        /// change them without changing what is checked.
        /// </summary>
        protected virtual string PushData => "pushData";

        protected virtual string RoomName => "roomname";

        /// <summary>
        /// The base checks come first. RoomPass isn't looked at, since an open room has none to
        /// give.
        /// </summary>
        public override void Validate(RequestData requestData)
        {
            base.Validate(requestData);
            if (requestData.PushData is not { } push)
                ThrowException($"{PushData} param is empty");
            else if (push.RoomName is null)
                ThrowException($"{PushData}.{RoomName} param is empty");
        }
    }

    public sealed class Request : SendPushNotification.Request<RequestData, RequestDataValidator>;
}

/// <summary>Friends who were asked before there was a session to come to. They hear of it as soon as there is.</summary>
public sealed class SessionInvites(ILoginModule login, InviteToRoomRequest invite, SessionInvitePush.Request push, Log log)
{
    /// <summary>
    /// As a set it holds each id once, so a friend who is added twice before the room exists is
    /// invited once.
    /// </summary>
    private readonly HashSet<string> _waiting = [];

    /// <summary>
    /// A new array at each call: changing it doesn't touch the queue.
    /// </summary>
    public string[] Waiting => [.. _waiting];

    public bool IsWaiting(string userId) => _waiting.Contains(userId);

    public void AddInviteInQueue(string userId) => _waiting.Add(userId);

    /// <summary>Call it when the player has come into the room.</summary>
    public Task SendQueued(string roomName, string roomPass, string region, CancellationToken cancel = default)
    {
        // The copy has to be made before Clear, because Select runs lazily and would find the set
        // empty. Clearing before the sending keeps friends who are added meanwhile for the next
        // call.
        string[] friends = [.. _waiting];
        _waiting.Clear();
        // Friends are served side by side. Those whose calls fail are not put back into the queue.
        return Task.WhenAll(friends.Select(friend => Send(friend, roomName, roomPass, region, cancel)));
    }

    private async Task Send(string friend, string roomName, string roomPass, string region, CancellationToken cancel)
    {
        // Without a signed-in user there is no sender to name, and without an id no target.
        if (login.LoginData?.UserData is not { } me || friend == "")
            return;

        var invitation = new RoomInvitation
        {
            SenderUserId = me.UserId,
            TargetUserId = friend,
            Roomname = roomName,
            Roompass = roomPass,
            Region = region,
        };
        var message = new SessionInvitePush.RequestData
        {
            SenderUserId = me.UserId,
            TargetUserId = friend,
            PushData = new SessionInvitePush.MultiplayerInviteData(roomName, roomPass),
        };
        // One that fails must not keep the other back.
        await Try(() => invite.Call(invitation, cancel));
        await Try(() => push.Call(message, cancel));
    }

    /// <summary>
    /// Takes a function rather than a task, so an exception thrown before the task exists is caught
    /// too. Cancellation passes through: it skips the calls still to come for this friend and
    /// reaches whoever awaits SendQueued.
    /// </summary>
    private async Task Try(Func<Task> call)
    {
        try
        {
            await call();
        }
        catch (Exception e) when (e is not OperationCanceledException)
        {
            log.Error(e, "An invitation into the session could not be sent");
        }
    }
}
