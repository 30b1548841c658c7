using Movaria.Game.Online.Accounts;
using Movaria.Game.Online.Watching;
using Movaria.Services.Requests;

namespace Movaria.Game.Online.Friends;

/// <summary>
/// The signed-in player's friends and who asks to be one, kept up to date, and all that he can do about them. Every call
/// answers, also without a network: false means that it didn't work.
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
    private readonly Log _log;
    private readonly ValueChanged<long> _friendsChanged = new();
    private readonly ValueChanged<long> _requestsChanged = new();
    private DataListener? _watchedFriends;
    private long _friendsTime;
    private long _requestsTime;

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
        Log log
    )
    {
        (_login, _module, _getFriends, _getRequests, _getUser) = (login, module, getFriends, getRequests, getUser);
        (_send, _accept, _deny, _remove, _change, _log) = (send, accept, deny, remove, change, log);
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

    public event Action? OnInviteSent;

    public event Action? OnInviteAccepted;

    public IReadOnlyList<FriendData> Friends { get; private set; } = [];

    public IReadOnlyList<GetFriendRequests.FriendRequestData> Requests { get; private set; } = [];

    /// <summary>Whom the player has asked since the game started.</summary>
    public HashSet<string> InvitedPlayers { get; } = [];

    public bool IsFriendsListReady { get; private set; }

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

    /// <summary>The best match, or null.</summary>
    public async Task<PlayerData?> FindPlayer(string nickname)
    {
        if (string.IsNullOrWhiteSpace(nickname))
            return null;
        var found = await _getUser.Call(
            new GetUserByNickname.RequestData
            {
                Nickname = nickname.Trim(),
                PartialMatch = true,
                LimitToFirst = 15,
            }
        );
        return found.UsersData?.FirstOrDefault(user => user.UserId != LocalUserId) is { } user ? new PlayerData(user) : null;
    }

    public async Task<bool> SendFriendRequest(string userId)
    {
        if (Me is not { } me || !Services.Accounts.UserId.IsValid(userId))
            return false;
        var response = await _send.Call(new SenderTargetRequestData { SenderUserId = me.UserId, TargetUserId = userId });
        if (response.HasFailed)
            return false;
        if (InvitedPlayers.Add(userId))
            OnInviteSent?.Invoke();
        return true;
    }

    /// <summary>Gives the player another name, from 3 to 20 characters.</summary>
    public async Task<bool> Rename(string nickname)
    {
        if (Me is not { } me)
            return false;
        var response = await _change.Call(new PlayerInfo(me.UserId, nickname));
        if (response.HasFailed)
            return false;
        me["nickname"] = nickname;
        Changed?.Invoke();
        return true;
    }

    public async Task<bool> Accept(string userId)
    {
        if (Me is null || (await _accept.Call(Answering(userId))).HasFailed)
            return false;
        OnInviteAccepted?.Invoke();
        return true;
    }

    public async Task<bool> Deny(string userId) => Me is not null && !(await _deny.Call(Answering(userId))).HasFailed;

    public async Task<bool> Remove(string userId) => Me is not null && !(await _remove.Call(Answering(userId))).HasFailed;

    /// <summary>Asks for both lists again, whatever has been told.</summary>
    public void Refresh()
    {
        ReadFriends(_friendsTime + 1).Forget();
        ReadRequests(_requestsTime + 1).Forget();
    }

    // In all answers the other one is the sender.
    private SenderTargetRequestData Answering(string userId) => new() { SenderUserId = userId, TargetUserId = LocalUserId };

    private void TakeOver()
    {
        if (_login.LoginData is not GameLoginData data)
            return;
        (Friends, _friendsTime) = (data.FriendsListData?.FriendsList ?? [], data.FriendsListData?.Timeupdated ?? 0);
        (Requests, _requestsTime) = (data.FriendRequestsData?.FriendRequests ?? [], data.FriendRequestsData?.Timeupdated ?? 0);
        IsFriendsListReady = true;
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
        if (time == _friendsTime || Me is not { } me)
            return;
        _friendsTime = time;
        _log.Info("WQ | HandleFriendsListUpdated | Getting Friends List");
        var answer = await _getFriends.Call(new UserRequestData { UserId = me.UserId });
        // An older answer may come last.
        if (answer.HasFailed || time != _friendsTime)
            return;
        (Friends, _friendsTime) = (answer.FriendsList ?? [], answer.Timeupdated);
        _log.Info($"WQ | HandleFriendsListUpdated | Success {Friends.Count}");
        Changed?.Invoke();
    }

    private async Task ReadRequests(long time)
    {
        if (time == _requestsTime || Me is not { } me)
            return;
        _requestsTime = time;
        _log.Info("WQ | HandleFriendRequestUpdated | Getting Friend Requests");
        var answer = await _getRequests.Call(new UserRequestData { UserId = me.UserId });
        if (answer.HasFailed || time != _requestsTime)
            return;
        (Requests, _requestsTime) = (answer.FriendRequests ?? [], answer.Timeupdated);
        _log.Info($"WQ | HandleFriendRequestUpdated | Success {Requests.Count}");
        Changed?.Invoke();
    }

    private void Clear()
    {
        (Friends, Requests, IsFriendsListReady) = ([], [], false);
        Changed?.Invoke();
    }
}
