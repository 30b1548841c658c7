using Movaria.Game.Online.Friends;
using Movaria.Sample.Shared;
using Movaria.Services.Requests;

namespace Movaria.Sample.Friends;

public enum ShareResult
{
    Undetermined,
    Shared,
    NotShared,
}

/// <summary>Finds users by name, asks them to be friends, and makes links that others can open.</summary>
public sealed class InviteFriendPanel : SamplePanel
{
    private const string FriendRequestDefaultNickname = "TestUser_004";

    [Inject]
    private DeepLinksModule _deepLinksModule;

    [Inject]
    private PastedLinks _pastedLinks;

    [Inject]
    private GetUserByNickname.Request _getUserByNickname;

    [Inject]
    private SendFriendRequest.Request _sendFriendRequest;

    [Inject]
    private CreateGameInvite.Request _createGameInvite;

    [Inject]
    private UpdateGameInvite.Request _updateGameInvite;

    [Inject]
    private UiRoot _root;

    private readonly FriendInviteByPanel _friendInviteByPanel;
    private readonly TextField _nicknameInput = new TextField(FriendRequestDefaultNickname, "Nickname", maxLength: 20).Named("FindNickname");
    private readonly TextField _userIdText = new TextField(placeholder: "User id", maxLength: 40).Named("FoundUserId");
    private readonly TextField _inviteIdInput = new TextField(placeholder: "Link or invite id", maxLength: 300).Named("InviteId");
    private readonly Label _shared = new Label("", TypeScale.Small, Palette.Go).Wraps().Named("Shared");

    public InviteFriendPanel(FriendInviteByPanel friendInviteByPanel)
    {
        _friendInviteByPanel = friendInviteByPanel;
        View = Group(
            "Find friends",
            _nicknameInput,
            new Button("Find by nickname", icon: Symbol.Magnify).Named("FindByNickname").OnClick(() => HandleFriendFindByNicknameClicked().Forget()),
            _userIdText,
            new Button("Send friend request", icon: Symbol.AccountPlus)
                .Named("SendFriendRequest")
                .OnClick(() => HandleSendFriendRequestClicked().Forget()),
            new Button("Make invite link", icon: Symbol.ContentCopy).Named("SendInviteLink").OnClick(() => HandleSendInviteLinkClicked().Forget()),
            _shared,
            _inviteIdInput,
            new Button("Open invite", icon: Symbol.Gift).Named("CheckInvite").OnClick(() => HandleCheckInviteLinkClicked().Forget())
        );
    }

    public override Element View { get; }

    /// <summary>Hands a text to whatever this system has for sharing: here the clipboard, from where the user sends it himself.</summary>
    public Task<ShareResult> NativeShareAsync(string text)
    {
        try
        {
            _root.Clipboard.Text = text;
            _shared.Text = "The link is in the clipboard.";
            return Task.FromResult(ShareResult.Shared);
        }
        catch (Exception e)
        {
            Log.Error(e, "The link can't be shared");
            return Task.FromResult(ShareResult.NotShared);
        }
    }

    private Task HandleFriendFindByNicknameClicked() => Try(nameof(InviteFriendPanel), "OnFriendFindByNicknameClicked", async () =>
        {
            var body = new GetUserByNickname.RequestData
            {
                Nickname = _nicknameInput.Text,
                PartialMatch = true,
                LimitToFirst = 15,
            };
            var response = await _getUserByNickname.Call(body, UntilDisabled);
            if (response.HasFailed)
                Shared.ErrorPanel.ShowMessage(response);
            else if (response.UsersData is [var first, ..])
                _userIdText.Set(first.UserId);
            else
                Shared.ErrorPanel.ShowMessage("User not found!");
        });

    private async Task HandleSendFriendRequestClicked()
    {
        if (MyId == "")
            return;
        if (!Services.Accounts.UserId.IsValid(_userIdText.Text))
        {
            Shared.ErrorPanel.ShowMessage("User ID is not valid!");
            return;
        }

        await Try(nameof(InviteFriendPanel), "OnSendFriendRequestClicked", () =>
            _sendFriendRequest.Call(new SenderTargetRequestData { SenderUserId = MyId, TargetUserId = _userIdText.Text }, UntilDisabled)
        );
    }

    private async Task HandleSendInviteLinkClicked()
    {
        if (MyId != "")
            await Try(nameof(InviteFriendPanel), "OnSendInviteLinkClicked", SendInviteLink);
    }

    private async Task SendInviteLink()
    {
        var invite = await _createGameInvite.Call(
            new CreateGameInvite.RequestData { UserId = MyId, InviteType = GameInviteType.FRIEND_REQUEST.Get() },
            UntilDisabled
        );
        if (invite.HasFailed)
        {
            Shared.ErrorPanel.ShowMessage(invite);
            return;
        }

        string link = invite.DeepLink ?? "";
        if (!_deepLinksModule.IsShortLink(link))
        {
            link = await _deepLinksModule.CreateDeepLink(DeepLinksModule.InviteIdParameter, invite.InviteId!, getShortLink: true);
            var body = new UpdateGameInvite.RequestData
            {
                UserId = MyId,
                InviteId = invite.InviteId,
                DeepLink = link,
            };
            var update = await _updateGameInvite.Call(body, UntilDisabled);
            if (update.HasFailed)
            {
                Shared.ErrorPanel.ShowMessage(update);
                return;
            }
        }

        await NativeShareAsync(link);
    }

    /// <summary>A whole link takes the way of one that was opened; an id is looked up at once.</summary>
    private async Task HandleCheckInviteLinkClicked()
    {
        if (_inviteIdInput.Text != "" && !_pastedLinks.Receive(_inviteIdInput.Text))
            await _friendInviteByPanel.CheckInvite(_inviteIdInput.Text);
    }
}
