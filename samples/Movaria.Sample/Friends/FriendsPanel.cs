using Movaria.Game.Online.Friends;
using Movaria.Sample.Profile;
using Movaria.Sample.Rooms;
using Movaria.Sample.Shared;
using Movaria.Services.Requests;

namespace Movaria.Sample.Friends;

/// <summary>The signed-in user's friends.</summary>
public sealed class FriendsPanel(MultiplayerPanel multiplayerPanel) : SamplePanel
{
    [Inject]
    private FriendsModule _friendsModule;

    [Inject]
    private FriendsListRequest _getFriendsList;

    private readonly Column _content = new Column(Space.S).Named("Friends");
    private readonly List<FriendItem> _items = [];
    private AnnouncedList _list = null!;

    public override Element View => field ??= Group("Friends", new ScrollView { _content }.Grows());

    /// <summary>A request of this user was accepted: no need to fetch the whole list for it.</summary>
    public void FriendRequestAccepted(Services.Requests.UserData? sender, AcceptedFriendData? response)
    {
        if (response is null || !_list.Learn(response.Timeupdated) || sender is null || _items.Exists(item => item.IsUser(sender)))
            return;
        AddItem(
            new FriendData
            {
                UserData = sender,
                Timeaccepted = response.Timeupdated,
                MultiplayerData = response.MultiplayerData,
            }
        );
    }

    /// <summary>Held while a row is removing its friend.</summary>
    internal IDisposable FriendRemovePending() => _list.ReplyPending.Take(UntilDestroyed);

    public void FriendRemoved(Services.Requests.UserData friend, RemoveFriend.ResponseData response)
    {
        if (_list.Learn(response.Timeupdated))
            RemoveItems(item => item.IsUser(friend));
    }

    protected override void OnCreated() =>
        _list = Own(
            new AnnouncedList(LoginModule, _friendsModule)
            {
                Listener = () => _friendsModule.FriendsListUpdated,
                Take = data =>
                {
                    UpdateFriendsList(data.FriendsListData?.FriendsList);
                    return data.FriendsListData?.Timeupdated ?? 0;
                },
                Fetch = HandleFriendsListUpdated,
                Clear = () => UpdateFriendsList(null),
            }
        );

    protected override void OnStarted() => _list.Begin(UntilDisabled).Forget();

    private Task HandleFriendsListUpdated(string userId, Func<bool> isOutdated) => Try(nameof(FriendsPanel), "OnFriendsListUpdated", async () =>
        {
            var response = await _getFriendsList.Call(new UserRequestData { UserId = userId }, UntilDisabled);
            if (response.HasFailed)
                Shared.ErrorPanel.ShowMessage(response);
            else if (!isOutdated())
                UpdateFriendsList(response.FriendsList);
        });

    private void UpdateFriendsList(FriendData[]? friends)
    {
        RemoveItems(_ => true);
        foreach (var friend in friends ?? [])
            AddItem(friend);
    }

    private void AddItem(FriendData friend)
    {
        var item = new FriendItem(this, multiplayerPanel);
        Object.AddChild("Friend", row =>
        {
            row.Add<UserItem>();
            row.Add(item);
        });
        _items.Add(item);
        _content.Add(item.View);
        item.Initialize(friend).Forget();
    }

    private void RemoveItems(Predicate<FriendItem> fits)
    {
        foreach (var item in _items.FindAll(fits))
            item.Object.Destroy();
        _items.RemoveAll(fits);
    }
}
