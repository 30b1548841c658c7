using Movaria.Game.Online.Friends;
using Movaria.Sample.Profile;
using Movaria.Sample.Shared;
using Movaria.Services.Requests;

namespace Movaria.Sample.Friends;

/// <summary>Who wants to be the signed-in user's friend.</summary>
public sealed class FriendRequestsPanel(FriendsPanel friendsPanel) : SamplePanel
{
    [Inject]
    private FriendsModule _friendsModule;

    [Inject]
    private GetFriendRequests.Request _getFriendRequests;

    private readonly Column _content = new Column(Space.S).Named("FriendRequests");
    private readonly List<FriendRequestItem> _items = [];
    private AnnouncedList _list = null!;

    public override Element View => field ??= Group("Friend requests", new ScrollView { _content }.Grows());

    /// <summary>Held while a row is answering.</summary>
    internal IDisposable FriendRequestReplyPending() => _list.ReplyPending.Take(UntilDestroyed);

    public void FriendRequestReplied(Services.Requests.UserData sender, AcceptedFriendData? response)
    {
        HandleFriendRequestReplied(sender, response?.Timeupdated ?? 0);
        friendsPanel.FriendRequestAccepted(sender, response);
    }

    public void FriendRequestReplied(Services.Requests.UserData sender, DenyFriendRequest.ResponseData? response) =>
        HandleFriendRequestReplied(sender, response?.Timeupdated ?? 0);

    protected override void OnCreated() =>
        _list = Own(
            new AnnouncedList(LoginModule, _friendsModule)
            {
                Listener = () => _friendsModule.FriendRequestsUpdated,
                Take = data =>
                {
                    UpdateFriendRequests(data.FriendRequestsData?.FriendRequests);
                    return data.FriendRequestsData?.Timeupdated ?? 0;
                },
                Fetch = HandleFriendRequestUpdated,
                Clear = () => UpdateFriendRequests(null),
            }
        );

    protected override void OnStarted() => _list.Begin(UntilDisabled).Forget();

    private Task HandleFriendRequestUpdated(string userId, Func<bool> isOutdated) =>
        Try(nameof(FriendRequestsPanel), "OnFriendRequestUpdated", async () =>
        {
            var response = await _getFriendRequests.Call(new UserRequestData { UserId = userId }, UntilDisabled);
            if (response.HasFailed)
                Shared.ErrorPanel.ShowMessage(response);
            else if (!isOutdated())
                UpdateFriendRequests(response.FriendRequests);
        });

    private void HandleFriendRequestReplied(Services.Requests.UserData sender, long timeUpdated)
    {
        if (_list.Learn(timeUpdated))
            RemoveItems(item => item.IsFromUser(sender));
    }

    private void UpdateFriendRequests(GetFriendRequests.FriendRequestData[]? requests)
    {
        RemoveItems(_ => true);
        foreach (var request in requests ?? [])
        {
            var item = new FriendRequestItem(this);
            Object.AddChild("Request", row =>
            {
                row.Add<UserItem>();
                row.Add(item);
            });
            _items.Add(item);
            _content.Add(item.View);
            item.Initialize(request);
        }
    }

    private void RemoveItems(Predicate<FriendRequestItem> fits)
    {
        foreach (var item in _items.FindAll(fits))
            item.Object.Destroy();
        _items.RemoveAll(fits);
    }
}

/// <summary>Somebody who wants to be a friend, and the user's answer.</summary>
public sealed class FriendRequestItem : SamplePanel
{
    [Inject]
    private AcceptFriendRequestRequest _acceptFriendRequest;

    [Inject]
    private DenyFriendRequest.Request _denyFriendRequest;

    private readonly FriendRequestsPanel _friendRequestsPanel;
    private readonly Panel _view = new(PanelLook.Veil);
    private readonly Button _acceptButton = new Button("", ButtonKind.Primary, Symbol.Check).Hint("Accept");
    private readonly Button _denyButton = new Button("", icon: Symbol.Cancel).Hint("Deny");
    private UserItem _userItem = null!;
    private Services.Requests.UserData? _userData;

    public FriendRequestItem(FriendRequestsPanel friendRequestsPanel)
    {
        _friendRequestsPanel = friendRequestsPanel;
        _acceptButton.OnClick(() => HandleAcceptButtonClicked().Forget());
        _denyButton.OnClick(() => HandleDenyButtonClicked().Forget());
    }

    public override Element View => _view;

    public void Initialize(GetFriendRequests.FriendRequestData? request)
    {
        if (request?.UserData is not { } sender)
            return;
        _userData = sender;
        (_acceptButton.Name, _denyButton.Name) = ($"Accept {sender.UserId}", $"Deny {sender.UserId}");
        _userItem.Initialize(sender).Forget();
    }

    public bool IsFromUser(Services.Requests.UserData? userData) => userData is not null && userData.UserId == _userData?.UserId;

    protected override void OnCreated()
    {
        _userItem = Object.GetRequired<UserItem>();
        _view.Pad(Space.M, Space.S).Holding(new Row(Space.S) { _userItem.View.Grows(), _acceptButton, _denyButton }.Packs(Align.Center));
    }

    protected override void OnDestroyed() => View.RemoveFromParent();

    private Task HandleAcceptButtonClicked() => Reply("OnAcceptButtonClicked", async (sender, body) =>
        {
            var response = await _acceptFriendRequest.Call(body, UntilDisabled);
            if (response.Accepted)
                _friendRequestsPanel.FriendRequestReplied(sender, response);
        });

    private Task HandleDenyButtonClicked() => Reply("OnDenyButtonClicked", async (sender, body) =>
        {
            var response = await _denyFriendRequest.Call(body, UntilDisabled);
            if (response.Denied)
                _friendRequestsPanel.FriendRequestReplied(sender, response);
        });

    private async Task Reply(string methodName, Func<Services.Requests.UserData, SenderTargetRequestData, Task> reply)
    {
        if (MyId == "" || _userData is not { } sender)
            return;
        await Try(nameof(FriendRequestItem), methodName, async () =>
        {
            using var pending = _friendRequestsPanel.FriendRequestReplyPending();
            _userItem.ResetListeners();
            try
            {
                await reply(sender, new SenderTargetRequestData { SenderUserId = sender.UserId, TargetUserId = MyId });
            }
            finally
            {
                if (ActiveAndEnabled)
                    _userItem.SetListeners();
            }
        });
    }
}
