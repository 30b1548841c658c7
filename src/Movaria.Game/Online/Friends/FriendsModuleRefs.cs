using Movaria.Game.Online.Accounts;
using Movaria.Game.Online.Watching;
using Movaria.Services.Requests;

namespace Movaria.Game.Online.Friends;

/// <summary>
/// The signed-in player's friends and who asks to be one, kept up to date, and all that he can do about them. Every call
/// comes back, also without a network.
/// </summary>
public sealed class FriendsModuleRefs
{
    private readonly ILoginModule _login;
    private readonly FriendsModule _module;
    private readonly FriendsListRequest _getFriends;
    private readonly GetFriendRequests.Request _getRequests;
    private readonly GetUserByNickname.Request _getUser;
    private readonly SendFriendRequest.Request _send;
    private readonly AcceptFriendRequestRequest _accept;
    private readonly DenyFriendRequest.Request _deny;
    private readonly RemoveFriend.Request _remove;
    private readonly ChangePlayerInfoRequest _change;
    private readonly OthersRequests _othersRequests;
    private readonly Log _log;
    private readonly ValueChanged<long> _friendsChanged = new();
    private readonly ValueChanged<long> _requestsChanged = new();
    private DataListener? _watchedFriends;
    private long _friendsTime;
    private long _requestsTime;

    /// <summary>Whether the back end has told the friends when it was last asked; null while it is being asked.</summary>
    private bool? _isKnown;

    public FriendsModuleRefs(
        ILoginModule login,
        FriendsModule module,
        FriendsListRequest getFriends,
        GetFriendRequests.Request getRequests,
        GetUserByNickname.Request getUser,
        SendFriendRequest.Request send,
        AcceptFriendRequestRequest accept,
        DenyFriendRequest.Request deny,
        RemoveFriend.Request remove,
        ChangePlayerInfoRequest change,
        OthersRequests othersRequests,
        Log log
    )
    {
        (_login, _module, _getFriends, _getRequests, _getUser) = (login, module, getFriends, getRequests, getUser);
        (_send, _accept, _deny, _remove, _change, _othersRequests, _log) = (send, accept, deny, remove, change, othersRequests, log);
        _friendsChanged.OnValueChanged += time => ReadFriends(time).Forget();
        _requestsChanged.OnValueChanged += time => ReadRequests(time).Forget();
        module.OnLoginFinished += TakeOver;
        login.OnAccountDeleting += (state, _) =>
        {
            if (state == EventOperationState.Finished)
                Clear();
        };
        if (module.IsLoginFinished)
            TakeOver();
    }

    /// <summary>A list is another one now.</summary>
    public event Action? Changed;

    /// <summary>With the id of the player who was asked.</summary>
    public event Action<string>? OnInviteSent;

    public event Action? OnInviteAccepted;

    public IReadOnlyList<FriendData> Friends { get; private set; } = [];

    public IReadOnlyList<GetFriendRequests.FriendRequestData> Requests { get; private set; } = [];

    /// <summary>Whom the player has asked since the game started.</summary>
    public HashSet<string> InvitedPlayers { get; } = [];

    public bool IsFriendsListReady { get; private set; }

    /// <summary>The key of the text in place of an empty list of friends.</summary>
    public string WhyNobody =>
        _isKnown switch
        {
            true => "FRIENDS_NONE",
            false => "SESSION_NO_ANSWER",
            null => "ONLINE_WORKING",
        };

    public bool IsSignedIn => Me is not null;

    public string LocalUserId => Me?.UserId ?? "";

    public string LocalUserNickname => Me is { } me ? new PlayerData(me).Nickname : "";

    private UserData? Me => _login.LoginData?.UserData;

    public bool IsPlayerAFriend(string userId)
    {
        if (!IsFriendsListReady)
            _log.Info("Friendslist not yet downloaded!");
        return Friends.Any(friend => friend.UserData?.UserId == userId);
    }

    public bool HasPlayerBeenInvited(string userId) => InvitedPlayers.Contains(userId);

    /// <summary>Answers "yes" with the best match. Of several players with the same name it is the one who has had it longest.</summary>
    public async Task<(Reply Reply, PlayerData? Player)> FindPlayer(string nickname)
    {
        if (string.IsNullOrWhiteSpace(nickname))
            return (Reply.No, null);
        var found = await _login.Ask(_ =>
            _getUser.Call(
                new GetUserByNickname.RequestData
                {
                    Nickname = nickname.Trim(),
                    PartialMatch = true,
                    LimitToFirst = 15,
                }
            )
        );
        var player = found.UsersData?.FirstOrDefault(user => user.UserId != LocalUserId) is { } user ? new PlayerData(user) : null;
        return (player is null && found.Reply == Reply.Yes ? Reply.No : found.Reply, player);
    }

    /// <summary>Answers "no" if there is no such player any more, or if he is a friend already.</summary>
    public async Task<Reply> SendFriendRequest(string userId)
    {
        if (!Services.Accounts.UserId.IsValid(userId))
            return Reply.No;
        _othersRequests.Reset(userId);
        var answer = await _login.Ask(me => _send.Call(new SenderTargetRequestData { SenderUserId = me, TargetUserId = userId }));
        if (!answer.HasFailed && InvitedPlayers.Add(userId))
            OnInviteSent?.Invoke(userId);
        return answer.Reply;
    }

    /// <summary>Gives the player another name, of 20 characters at most. No if nothing of it could be seen.</summary>
    public async Task<Reply> Rename(string nickname)
    {
        var answer = await _login.Ask(me => _change.Call(new PlayerInfo(me, nickname)));
        if (!answer.HasFailed && Me is { } me)
        {
            me["nickname"] = answer.Nickname;
            Changed?.Invoke();
        }

        return answer.Reply;
    }

    /// <summary>No if he doesn't ask any more, as with the next two if there is nothing left to do.</summary>
    public async Task<Reply> Accept(string userId)
    {
        var answer = await _login.Ask(me => _accept.Call(Answering(userId, me)));
        if (!answer.HasFailed)
        {
            _othersRequests.Reset(userId);
            OnInviteAccepted?.Invoke();
        }

        return answer.Reply;
    }

    public async Task<Reply> Deny(string userId) => (await _login.Ask(me => _deny.Call(Answering(userId, me)))).Reply;

    public async Task<Reply> Remove(string userId) => (await _login.Ask(me => _remove.Call(Answering(userId, me)))).Reply;

    /// <summary>Asks for both lists again, whatever has been told.</summary>
    public void Refresh()
    {
        ReadFriends(_friendsTime + 1).Forget();
        ReadRequests(_requestsTime + 1).Forget();
    }

    // In all answers the other one is the sender.
    private static SenderTargetRequestData Answering(string userId, string me) => new() { SenderUserId = userId, TargetUserId = me };

    private void TakeOver()
    {
        if (_login.LoginData is not GameLoginData data)
            return;
        (Friends, _friendsTime) = (data.FriendsListData?.FriendsList ?? [], data.FriendsListData?.Timeupdated ?? 0);
        (Requests, _requestsTime) = (data.FriendRequestsData?.FriendRequests ?? [], data.FriendRequestsData?.Timeupdated ?? 0);
        (IsFriendsListReady, _isKnown) = (true, true);
        if (_watchedFriends is null)
        {
            _watchedFriends = _module.FriendsListUpdated;
            _watchedFriends?.AddListener(_friendsChanged);
            _module.FriendRequestsUpdated?.AddListener(_requestsChanged);
        }

        Changed?.Invoke();
    }

    private async Task ReadFriends(long time)
    {
        if (time == _friendsTime)
            return;
        _friendsTime = time;
        _log.Info("WQ | HandleFriendsListUpdated | Getting Friends List");
        var answer = await _login.Ask(me => _getFriends.Call(new UserRequestData { UserId = me }));
        // An older answer may come last.
        if (time != _friendsTime)
            return;
        _isKnown = !answer.HasFailed;
        if (answer.HasFailed)
        {
            Changed?.Invoke();
            return;
        }

        (Friends, _friendsTime) = (answer.FriendsList ?? [], answer.Timeupdated);
        _log.Info($"WQ | HandleFriendsListUpdated | Success {Friends.Count}");
        Changed?.Invoke();
    }

    private async Task ReadRequests(long time)
    {
        if (time == _requestsTime)
            return;
        _requestsTime = time;
        _log.Info("WQ | HandleFriendRequestUpdated | Getting Friend Requests");
        var answer = await _login.Ask(me => _getRequests.Call(new UserRequestData { UserId = me }));
        if (answer.HasFailed || time != _requestsTime)
            return;
        // Each new one lights the mark over the friends. Those who ask again and again appear later.
        var known = Requests.Select(request => (request.UserData!.UserId, request.Timesent)).ToHashSet();
        Requests =
        [
            .. (answer.FriendRequests ?? []).Where(request =>
                request.UserData is { UserId: var who } && (known.Contains((who, request.Timesent)) || _othersRequests.MayShow(who))
            ),
        ];
        _requestsTime = answer.Timeupdated;
        _log.Info($"WQ | HandleFriendRequestUpdated | Success {Requests.Count}");
        Changed?.Invoke();
    }

    private void Clear()
    {
        (Friends, Requests, IsFriendsListReady, _isKnown) = ([], [], false, null);
        Changed?.Invoke();
    }
}
