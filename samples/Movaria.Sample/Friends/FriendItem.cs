/*
 * Shows one friend as a row with buttons to invite him, join his room or remove him. OnCreated
 * builds the row, and Initialize then binds it to a friend and starts listening to his online
 * time. Both that listener and a timer in OnFrame end in UpdateMultiplayerStatus, which colours
 * the icon and unlocks the join button. The button handlers take the friend from _userData, ask
 * the back end, and pass the outcome to the friends panel or the multiplayer panel.
 */
using Movaria.Game.Online.Friends;
using Movaria.Game.Online.Watching;
using Movaria.Game.Saving;
using Movaria.Sample.Profile;
using Movaria.Sample.Rooms;
using Movaria.Sample.Shared;
using Movaria.Services.Requests;
using SelectionOption = Movaria.Sample.Shared.SelectionOption;

namespace Movaria.Sample.Friends;

/// <summary>A friend: whether he is in a room, and what can be done with him.</summary>
public sealed class FriendItem : SamplePanel
{
    [Inject]
    private UsersSettings _userSettings;

    [Inject]
    private PlayerPresence _multiplayerModule;

    [Inject]
    private FriendInfoRequest _getFriendInfo;

    [Inject]
    private InternetTime _internetTime;

    [Inject]
    private RemoveFriend.Request _removeFriend;

    [Inject]
    private InviteToRoom _sendMultiplayerInvite;

    [Inject]
    private PushInviteToRoom _pushMultiplayerInvite;

    private readonly FriendsPanel _friendsPanel;
    private readonly MultiplayerPanel _multiplayerPanel;
    private readonly Panel _view = new(PanelLook.Veil);
    private readonly Icon _multiplayerStatus = Symbol.AccountGroup.Icon(22);
    private readonly Button _inviteButton = new Button("", icon: Symbol.Bugle).Hint("Invite into my room").Disabled();
    private readonly Button _joinButton = new Button("", icon: Symbol.ExitRun).Hint("Go to his room").Disabled();
    private readonly Button _messagesButton = new Button("", icon: Symbol.Chat).Hint("Messages").Disabled();
    private readonly Button _removeButton = new Button("", ButtonKind.Quiet, Symbol.Cancel).Hint("Remove");
    private UserItem _userItem = null!;
    /// <summary>
    /// Null until Initialize has bound the row; the button handlers and SetListeners do nothing
    /// before that.
    /// </summary>
    private UserData? _userData;
    /// <summary>
    /// Not null exactly while the row listens, which SetListeners uses as its guard.
    /// </summary>
    private DataListener? _onlineTimeListener;
    private long _lastOnlineTimeUnixTimestamp;
    private float _updateOnlineStatusTimer;

    public FriendItem(FriendsPanel friendsPanel, MultiplayerPanel multiplayerPanel)
    {
        (_friendsPanel, _multiplayerPanel) = (friendsPanel, multiplayerPanel);
        _inviteButton.OnClick(() => HandleMultiplayerInviteButtonClicked().Forget());
        _joinButton.OnClick(() => HandleMultiplayerJoinButtonClicked().Forget());
        _removeButton.OnClick(() => HandleRemoveButtonClicked().Forget());
    }

    public override Element View => _view;

    /// <summary>Binds the row to a friend, and goes on to watch him.</summary>
    public async Task Initialize(FriendData? friend)
    {
        // Without user data the row stays as it was, and nothing is listened to.
        if (friend?.UserData is not { } user)
            return;
        _userData = new UserData(user);
        (_inviteButton.Name, _joinButton.Name, _removeButton.Name) = ($"Invite {user.UserId}", $"Join {user.UserId}", $"Remove {user.UserId}");
        _userItem.Initialize(user).Forget();
        // A friend without multiplayer data counts as last seen at 0. This first value fills the
        // row until the listener brings newer ones.
        SetOnlineTime(friend.MultiplayerData?.Onlinetime ?? 0);
        // The row may have been closed during this wait. OnDestroyed has then already let go of
        // its listeners, and one added afterwards would never be released.
        await _multiplayerModule.InitializedTask;
        if (ActiveAndEnabled)
            SetListeners();
    }

    public bool IsUser(Services.Requests.UserData? userData) => userData is not null && userData.UserId == _userData?.UserId;

    protected override void OnCreated()
    {
        // Initialize uses this item without a check, so the row must have been created before it
        // is bound.
        _userItem = Object.GetRequired<UserItem>();
        _view
            .Pad(Space.M, Space.S)
            .Holding(
                new Row(Space.S) { _userItem.View.Grows(), _multiplayerStatus, _inviteButton, _joinButton, _messagesButton, _removeButton }.Packs(
                    Align.Center
                )
            );
        // The event tells only of changes, so the present state is read here once.
        _inviteButton.Enabled = _multiplayerModule.IsOnline;
        _multiplayerModule.OnOnlineStatusChanged += HandleOnlineStatusChanged;
    }

    protected override void OnFrame()
    {
        // A friend who leaves sends no new time; his last one merely grows old. So the status has
        // to be worked out again at intervals, even when nothing is announced.
        _updateOnlineStatusTimer += Time.RealDelta;
        if (_updateOnlineStatusTimer <= _userSettings.UpdateOnlineStatusTimespan)
            return;
        _updateOnlineStatusTimer = 0;
        UpdateMultiplayerStatus();
    }

    protected override void OnDestroyed()
    {
        // The module's event would otherwise keep hold of the row and go on calling it.
        _multiplayerModule.OnOnlineStatusChanged -= HandleOnlineStatusChanged;
        ResetListeners();
        View.RemoveFromParent();
    }

    /// <summary>
    /// Inviting depends on this player's own connection, while joining depends on the friend's last
    /// online time.
    /// </summary>
    private void HandleOnlineStatusChanged(bool isOnline) => _inviteButton.Enabled = isOnline;

    private void SetListeners()
    {
        // Called from Initialize and again after a removal. A second listener would overwrite the
        // first, which could then no longer be disposed of.
        if (_onlineTimeListener is not null || _userData is null)
            return;
        var changed = new ValueChanged<long>();
        changed.OnValueChanged += SetOnlineTime;
        _onlineTimeListener = _multiplayerModule.GetOnlineTimeListener(_userData.UserId);
        _onlineTimeListener?.AddListener(changed);
    }

    private void ResetListeners()
    {
        _onlineTimeListener?.Dispose();
        // Back to null, or SetListeners would take the row for one that still listens.
        _onlineTimeListener = null;
    }

    private void SetOnlineTime(long unixTimestamp)
    {
        // Kept for the timer, which judges the same time again later.
        _lastOnlineTimeUnixTimestamp = unixTimestamp;
        UpdateMultiplayerStatus();
    }

    private void UpdateMultiplayerStatus()
    {
        // The present time is read anew at each call, so an unchanged last time can turn from
        // playing to not playing.
        bool isPlaying = _userSettings.IsOnline(_internetTime.UnixTimeMilliseconds, _lastOnlineTimeUnixTimestamp);
        _multiplayerStatus.Color = isPlaying ? Palette.Go : Palette.Fog;
        _joinButton.Enabled = isPlaying;
    }

    private async Task HandleRemoveButtonClicked()
    {
        if (MyId == "" || _userData is not { } friend)
            return;
        await Try(nameof(FriendItem), "OnRemoveButtonClicked", async () =>
        {
            // Held until the whole block is left, after the finally below, whether the request
            // succeeds or fails.
            using var pending = _friendsPanel.FriendRemovePending();
            // The row and its user item stop listening before the request goes out, so no update
            // reaches a friend who is just being removed.
            ResetListeners();
            _userItem.ResetListeners();
            try
            {
                var body = new SenderTargetRequestData { SenderUserId = friend.UserId, TargetUserId = MyId };
                var response = await _removeFriend.Call(body, UntilDisabled);
                // Only a confirmed removal is passed on; any other answer leaves the friend in the
                // list, and the finally below makes the row listen again.
                if (response.Removed)
                    _friendsPanel.FriendRemoved(friend, response);
            }
            finally
            {
                // He is still here.
                if (ActiveAndEnabled)
                {
                    // Reached after a refusal, an exception and a success alike; the check above
                    // keeps a row that has been closed meanwhile from listening again.
                    SetListeners();
                    _userItem.SetListeners();
                }
            }
        });
    }

    /// <summary>Whoever is in the application finds the invitation there; for others a message pops up.</summary>
    private async Task HandleMultiplayerInviteButtonClicked()
    {
        // A friend whose id is empty is turned away as well, and the id is kept in a local for the
        // request.
        if (MyId == "" || _userData is not { UserId: not "" and var friendId })
            return;
        // Name and password are read together at the click, so a change in the panel during the
        // request can't mix two rooms.
        var (roomName, roomPass) = (_multiplayerPanel.RoomName, _multiplayerPanel.RoomPass);
        await Try(nameof(FriendItem), "OnMultiplayerInviteButtonClicked", async () =>
        {
            // This asks whether he is in the application, not whether he is playing: a friend with
            // a grey icon and a locked join button can still get the direct invitation.
            if (_userItem.IsOnline)
            {
                await _sendMultiplayerInvite.Call(
                    new RoomInvitation
                    {
                        SenderUserId = MyId,
                        TargetUserId = friendId,
                        Roomname = roomName,
                        Roompass = roomPass,
                    },
                    UntilDisabled
                );
            }
            else
            {
                // The push carries the same room and password, packed as its data.
                await _pushMultiplayerInvite.Call(
                    new SessionInvitePush.RequestData
                    {
                        SenderUserId = MyId,
                        TargetUserId = friendId,
                        PushData = new SessionInvitePush.MultiplayerInviteData(roomName, roomPass),
                    },
                    UntilDisabled
                );
            }
        });
    }

    /// <summary>The room's password comes only with an invitation; here the user has to know it.</summary>
    private async Task HandleMultiplayerJoinButtonClicked()
    {
        if (MyId == "" || _userData is not { UserId: not "" and var friendId })
            return;
        // Filled in by the block below, which has no other way to hand out its result; it stays
        // null if the request fails.
        PresenceData? room = null;
        await Try(nameof(FriendItem), "OnMultiplayerJoinButtonClicked", async () =>
        {
            // The room is asked for at the click, because the row itself keeps only the friend's
            // online time and not where he plays.
            var response = await _getFriendInfo.Call(new GetFriendInfo.RequestData { UserId = MyId, FriendUserId = friendId }, UntilDisabled);
            // A failed answer ends quietly with no room, while a successful one without a room is
            // treated as an error and thrown.
            if (!response.HasFailed)
                room = response.MultiplayerData ?? throw new InvalidOperationException("The answer names no room.");
        });
        // Nothing to join, so the user isn't asked.
        if (room is null)
            return;
        var answer = await Shared.GenericDialogPanel.ShowAsync(
            "Join Multiplayer",
            $"Do you what to join room: {room.Roomname}?",
            ButtonOptions.YesNoClose,
            showBackground: true
        );
        // No and closing the dialog both leave the multiplayer panel's room untouched.
        if (answer == SelectionOption.YES)
            _multiplayerPanel.SetRoom(room.Roomname, room.Roompass);
    }
}
