/*
 * Waits for a link with an invitation, asks the back end who sent it, and offers to accept that
 * sender as a friend. The link handler calls HandleDeepLinkReceived, which passes the invitation's
 * id to CheckInvite; a good answer goes to Show, which remembers the sender and opens the panel.
 * AcceptFriend later reads the remembered sender and reports a success to the friends panel.
 */
using Movaria.Game.Online.Friends;
using Movaria.Sample.Profile;
using Movaria.Sample.Shared;
using Movaria.Services.Requests;

namespace Movaria.Sample.Friends;

/// <summary>Says who has sent the link that the user has opened, and makes friends of them.</summary>
public sealed class FriendInviteByPanel : PopupPanel
{
    [Inject]
    private DeepLinksHandler _deepLinksHandler;

    [Inject]
    private CheckGameInvite.Request _checkGameInvite;

    [Inject]
    private AcceptFriendRequestRequest _acceptFriendRequest;

    private readonly FriendsPanel _friendsPanel;
    private readonly AvatarSettings _avatarSettings;
    private readonly Icon _avatar = Symbol.Account.Icon(48, Palette.Signal);
    private readonly Label _nickname = new Label("", TypeScale.Heading).Shrinking().Named("InvitedBy");
    /// <summary>
    /// Null until the first invitation has been answered; until then AcceptFriend does nothing.
    /// </summary>
    private UserData? _senderUserData;

    public FriendInviteByPanel(FriendsPanel friendsPanel, AvatarSettings avatarSettings)
    {
        (_friendsPanel, _avatarSettings) = (friendsPanel, avatarSettings);
        Fill(
            new Column(Space.M)
            {
                new Label("wants to be your friend", TypeScale.Body, Palette.Mist),
                new Row(Space.M) { _avatar, _nickname.Grows() }.Packs(Align.Center),
                new Row(Space.M)
                {
                    new Button("Close").Named("CloseInvite").OnClick(Hide).Grows(),
                    new Button("Accept", ButtonKind.Primary).Named("AcceptInvite").OnClick(() => AcceptFriend().Forget()).Grows(),
                },
            }
        );
    }

    /// <summary>
    /// Needs the user's own id, so an invitation that comes while MyId is empty is dropped without
    /// a message.
    /// </summary>
    public async Task CheckInvite(string inviteId)
    {
        if (MyId == "")
            return;
        await Try(nameof(FriendInviteByPanel), "OnDeepLinkReceived", async () =>
        {
            var response = await _checkGameInvite.Call(new CheckGameInvite.RequestData { UserId = MyId, InviteId = inviteId }, UntilDisabled);
            if (response.HasFailed)
                Shared.ErrorPanel.ShowMessage(response);
            else
                Show(new UserData(response.UserData!));
        });
    }

    protected override void OnStarted() => _deepLinksHandler.CheckAndHandleDeepLinkOnce(HandleDeepLinkReceived);

    /// <summary>
    /// Has to name the same method as OnStarted, since the handler is told by it whose registration
    /// ends.
    /// </summary>
    protected override void OnDestroyed() => _deepLinksHandler.ResetHandleDeepLinkOnce(HandleDeepLinkReceived);

    private void HandleDeepLinkReceived(IReadOnlyDictionary<string, string> parameters)
    {
        if (parameters.TryGetValue(DeepLinksModule.InviteIdParameter, out string? inviteId))
            CheckInvite(inviteId).Forget();
        // The handler gives each link to one taker, once; there may be more of them.
        _deepLinksHandler.CheckAndHandleDeepLinkOnce(HandleDeepLinkReceived);
    }

    private void Show(UserData sender)
    {
        _senderUserData = sender;
        _nickname.Text = sender.Nickname ?? "";
        // An avatar id without a picture leaves the icon as it is, which is the account symbol at
        // first.
        _avatar.Kind = _avatarSettings.Find(sender.AvatarId) ?? _avatar.Kind;
        Appear();
    }

    private async Task AcceptFriend()
    {
        // The sender is kept in a local: another link may replace the field while the request is
        // on its way, but the answer still has to be booked for the one who was accepted.
        if (MyId == "" || _senderUserData is not { } sender)
            return;
        await Try(nameof(FriendInviteByPanel), "HandleAcceptButtonClicked", async () =>
        {
            // The direction is that of the invitation: the other one is the sender, and this user
            // is the target.
            var body = new SenderTargetRequestData { SenderUserId = sender.UserId, TargetUserId = MyId };
            var response = await _acceptFriendRequest.Call(body, UntilDisabled);
            if (response.Accepted)
                _friendsPanel.FriendRequestAccepted(sender, response);
        });
        // Closes the panel after an answer that wasn't accepted, too; only the report to the
        // friends panel depends on Accepted.
        Hide();
    }
}
