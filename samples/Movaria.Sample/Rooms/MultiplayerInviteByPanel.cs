/*
 * Pops up the newest invitation and sends the user's answer. Invitations come in two ways, through
 * the AnnouncedList, either inside its data or by a fetch, and through push notifications; both
 * end in Show, which keeps the inviter in _inviterUserData and the password in _roomPass.
 * Accepting copies room and password into MultiplayerPanel, closing declines. Both answers go
 * through Reply, which clears the inviter so that one invitation gets one answer, and passes the
 * returned time to the list.
 */
using System.Text.Json.Nodes;
using Movaria.Game.Online.Friends;
using Movaria.Sample.Friends;
using Movaria.Sample.Profile;
using Movaria.Sample.Shared;
using Movaria.Services.Requests;
using CloudJson = Movaria.Services.Json;

namespace Movaria.Sample.Rooms;

/// <summary>Shows the newest invitation into a friend's room.</summary>
public sealed class MultiplayerInviteByPanel : PopupPanel
{
    [Inject]
    private FriendsModule _friendsModule;

    [Inject]
    private PushNotificationsModule _pushNotificationsModule;

    [Inject]
    private InvitationsRequest _getMultiplayerInvites;

    [Inject]
    private AcceptMultiplayerInvite.Request _acceptMultiplayerInvite;

    [Inject]
    private DenyMultiplayerInvite.Request _denyMultiplayerInvite;

    private readonly MultiplayerPanel _multiplayerPanel;
    private readonly AvatarSettings _avatarSettings;
    private readonly Icon _avatar = Symbol.Account.Icon(48, Palette.Signal);
    private readonly Label _nickname = new Label("", TypeScale.Heading).Shrinking();
    private readonly Label _roomName = new Label("", TypeScale.Subheading).Shrinking().Named("InvitedRoom");

    /// <summary>As dots: others may look at the screen.</summary>
    private readonly Label _shownRoomPass = new("", TypeScale.Body, Palette.Mist);
    /// <summary>
    /// The real password; the label gets only as many dots as this has characters.
    /// </summary>
    private string _roomPass = "";
    private AnnouncedList _list = null!;
    private UserData? _inviterUserData;

    public MultiplayerInviteByPanel(MultiplayerPanel multiplayerPanel, AvatarSettings avatarSettings)
    {
        (_multiplayerPanel, _avatarSettings) = (multiplayerPanel, avatarSettings);
        Fill(
            new Column(Space.M)
            {
                new Label("invites you into a room", TypeScale.Body, Palette.Mist),
                new Row(Space.M) { _avatar, _nickname.Grows() }.Packs(Align.Center),
                _roomName,
                _shownRoomPass,
                new Row(Space.M)
                {
                    new Button("Close").Named("DenyRoom").OnClick(OnBack).Grows(),
                    new Button("Accept", ButtonKind.Primary).Named("AcceptRoom").OnClick(() => HandleAcceptButtonClicked().Forget()).Grows(),
                },
            }
        );
    }

    /// <summary>Whoever closes it doesn't want to come.</summary>
    public override void OnBack() => HandleCloseButtonClicked().Forget();

    protected override void OnCreated()
    {
        // Built here rather than in the constructor, because it needs the injected modules. Take
        // returns the time of the data, or 0 when it holds no invitations.
        _list = Own(
            new AnnouncedList(LoginModule, _friendsModule)
            {
                Listener = () => _friendsModule.MultiplayerInvitesUpdated,
                Take = data =>
                {
                    UpdateMultiplayerInvites(data.MultiplayerInvitesData?.MultiplayerInvites);
                    return data.MultiplayerInvitesData?.Timeupdated ?? 0;
                },
                Fetch = HandleMultiplayerInvitesUpdated,
                Clear = Hide,
                // What follows an answer brings up the next invitation.
                HearsAgain = true,
            }
        );
        // Heard from creation to destruction, also while the popup is hidden, since a push is one
        // of the things that open it.
        _pushNotificationsModule.OnNotificationReceived += HandlePushNotificationsReceived;
    }

    protected override void OnStarted() => _list.Begin(UntilDisabled).Forget();

    protected override void OnDestroyed() => _pushNotificationsModule.OnNotificationReceived -= HandlePushNotificationsReceived;

    /// <summary>
    /// isOutdated is asked after the call has returned, because newer data may have come during the
    /// wait; such a late response is dropped.
    /// </summary>
    private Task HandleMultiplayerInvitesUpdated(string userId, Func<bool> isOutdated) =>
        Try(nameof(MultiplayerInviteByPanel), "OnMultiplayerInvitesUpdated", async () =>
        {
            var response = await _getMultiplayerInvites.Call(new UserRequestData { UserId = userId }, UntilDisabled);
            if (response.HasFailed)
                Shared.ErrorPanel.ShowMessage(response);
            else if (!isOutdated())
                UpdateMultiplayerInvites(response.MultiplayerInvites);
        });

    /// <summary>
    /// Only the invitation with the largest Timesent counts. With times 100, 300 and 200 the one at
    /// 300 is shown; if it has no user, nothing is shown and an open popup stays as it is.
    /// </summary>
    private void UpdateMultiplayerInvites(InvitationData[]? invites)
    {
        if (invites?.MaxBy(invite => invite.Timesent) is { UserData: { } inviter } newest)
            Show(inviter, newest.Roomname, newest.Roompass);
    }

    /// <summary>
    /// Other push types and messages without both texts are ignored. Sender and room come as two
    /// separate JSON texts, each parsed by itself.
    /// </summary>
    private void HandlePushNotificationsReceived(PushNotificationData message)
    {
        if (message.PushType != SessionInvitePush.MultiplayerInviteType || message is not { UserData: { } user, PushData: { } push })
            return;
        var room = CloudJson.Read<SessionInvitePush.MultiplayerInviteData>(JsonNode.Parse(push));
        Show(CloudJson.Read<Services.Requests.UserData>(JsonNode.Parse(user)), room.RoomName, room.RoomPass);
    }

    private void Show(Services.Requests.UserData inviter, string? roomName, string? roomPass)
    {
        _inviterUserData = new UserData(inviter);
        _nickname.Text = _inviterUserData.Nickname ?? "";
        _avatar.Kind = _avatarSettings.Find(_inviterUserData.AvatarId) ?? _avatar.Kind;
        (_roomName.Text, _roomPass) = (roomName ?? "", roomPass ?? "");
        _shownRoomPass.Text = new string('•', _roomPass.Length);
        Appear();
    }

    private async Task HandleAcceptButtonClicked()
    {
        if (_inviterUserData is null)
            return;
        Hide();
        // This only fills in the room's fields; the user still has to press Join there.
        _multiplayerPanel.SetRoom(_roomName.Text, _roomPass);
        await Reply("OnAcceptButtonClicked", async body => (await _acceptMultiplayerInvite.Call(body, UntilDisabled)).Timeupdated);
    }

    private async Task HandleCloseButtonClicked()
    {
        Hide();
        await Reply("OnCloseButtonClicked", async body => (await _denyMultiplayerInvite.Call(body, UntilDisabled)).Timeupdated);
    }

    private async Task Reply(string methodName, Func<SenderTargetRequestData, Task<long>> reply)
    {
        if (MyId == "" || _inviterUserData is not { } inviter)
            return;
        // Cleared before the call, not after it, so a second press during the wait finds no
        // inviter and sends nothing.
        _inviterUserData = null;
        await Try(nameof(MultiplayerInviteByPanel), methodName, async () =>
        {
            // Held until the reply's time has been given to _list, and released on failure too,
            // since using disposes it on every way out.
            using var pending = _list.ReplyPending.Take(UntilDestroyed);
            _list.Learn(await reply(new SenderTargetRequestData { SenderUserId = inviter.UserId, TargetUserId = MyId }));
        });
    }
}
