/*
 * Lists friend requests and friends, and searches for players by name. While open it listens to
 * _friends.Changed; each change rebuilds the rows through ShowRows, so the code that accepts,
 * denies or removes doesn't touch them itself. Search and ShowDetails fill a separate column,
 * _details, which a rebuild of the rows leaves alone. Server calls can end after the panel has
 * closed or the player has moved on, so the methods that wait check this before they show a
 * result.
 */
using Movaria.Game.Menus;
using Movaria.Game.Menus.Popups;
using Movaria.Game.Menus.Screens;
using Movaria.Game.Online;
using Movaria.Game.Online.Accounts;
using Movaria.Game.Online.Friends;
using Movaria.Game.Saving;
using Movaria.Services.Requests;

namespace Movaria.Game.Profile;

/// <summary>Friends, who asks to be one, and the search for others by their names.</summary>
public sealed class FriendsPanel : BaseScreen
{
    [Inject]
    private FriendsModuleRefs _friends;

    [Inject]
    private ILoginModule _login;

    [Inject]
    private FriendInfoRequest _getFriendInfo;

    [Inject]
    private CloudChoice _choice;

    [Inject]
    private UsersModule _users;

    [Inject]
    private PlayerPresence _presence;

    [Inject]
    private UsersSettings _usersSettings;

    [Inject]
    private InternetTime _time;

    /// <summary>
    /// The same items as in _rows, kept because each needs Refresh as time passes and Dispose when
    /// it goes.
    /// </summary>
    private readonly List<UserItem> _items = [];
    private Column _rows = null!;
    private Element _details = null!;
    private Button _find = null!;
    private Label _me = null!;
    /// <summary>
    /// Outlives Build, so the field gets its text back, and lets Search tell whether its answer is
    /// still wanted.
    /// </summary>
    private string _wanted = "";
    private float _sinceRefresh;

    public override Enum[] OpenedBy => [TopMasterElement.Action.Friends];

    protected override void OnCreated()
    {
        base.OnCreated();
        // Invitations come up wherever the player is in the garage.
        Object.AddChild("Invitation").Add(new MultiplayerInvitationScreen());
    }

    protected override void OnOpen() => _friends.Changed += ShowChange;

    // Not earlier: an answer can be there at once, and needs the rows.
    protected override void OnBecameVisible() => _friends.Refresh();

    protected override void OnClose()
    {
        // Undoes OnOpen; otherwise ShowChange would run twice for each change after reopening.
        _friends.Changed -= ShowChange;
        DropItems();
    }

    protected override void OnFrame()
    {
        // Counted before the test for IsOpen, so frames while closed count too and the rows can be
        // refreshed right after opening.
        _sinceRefresh += Time.RealDelta;
        if (!IsOpen || _sinceRefresh < _usersSettings.UpdateOnlineStatusTimespan)
            return;
        _sinceRefresh = 0;
        _items.ForEach(item => item.Refresh());
    }

    protected override Element Build()
    {
        _rows = new Column(Space.S);
        _details = new Column(Space.M);
        _me = new Label("", TypeScale.Heading).Shrinking().Named("Me");
        // Needs _rows and _me, and fills them with what is known already, before refreshed lists
        // arrive.
        ShowRows();
        var search = new TextField(_wanted, Text("FRIENDS_SEARCH"), maxLength: 20).Named("Search");
        search.Changed += text => _wanted = text;
        search.Submitted += _ => Search().Forget();
        _find = new Button("", icon: Symbol.Magnify).Named("Find").Hint(Text("FRIENDS_FIND")).OnClick(() => Search().Forget());
        var aside = new Column(Space.M)
        {
            new Label(Text("FRIENDS_YOU"), TypeScale.Label, Palette.Signal),
            _me,
            new Label(Text("FRIENDS_FIND"), TypeScale.Label, Palette.Signal).Gap(top: Space.L),
            new Row(Space.S) { search.Grows(), _find },
            _details,
            // Without a server there is nobody to invite.
            _choice.IsRemote
                ? RegisterAction(MainMenuScreen.Action.SendInvite, new Button(Text("INVITE"), icon: Symbol.Gift)).Gap(top: Space.L)
                : null,
        };
        return Page("FRIENDS", new Row(Space.L) { new ScrollView { _rows }.Grows(), aside.Wide(420) }).Frosted();
    }

    /// <summary>Somebody new may now stand where the player is just about to accept another.</summary>
    private void ShowChange()
    {
        ShowRows();
        foreach (var request in _friends.Requests)
        {
            // ShowRows has just made these buttons anew, so a change starts the wait again for
            // each request. The name has to match the one given there.
            var accept = _rows.Find<Button>($"Accept {request.UserData!.UserId}")!;
            accept.Enabled = false;
            accept.After(OthersRequests.ReadingSeconds, _ => accept.Enabled = true);
        }
    }

    private void ShowRows()
    {
        if (!IsOpen)
            return;
        _me.Text = _friends.IsSignedIn ? _friends.LocalUserNickname : Text("PLAYER");
        // Has to come before the rows go, as the focus may be on one of them. If nothing holds it
        // after the rebuild, TakeFocus is called below.
        RememberFocus();
        // Disposed before they leave the column, so that no presence listener refreshes a row that
        // is gone.
        DropItems();
        _rows.Clear();
        if (_friends.Requests.Count > 0)
            _rows.Add(Heading("FRIENDS_REQUESTS"));
        foreach (var request in _friends.Requests)
        {
            string id = request.UserData!.UserId;
            AddItem(
                new UserItem(
                    request.UserData,
                    _users,
                    _usersSettings,
                    _time,
                    Strings,
                    open: null,
                    new Button("", ButtonKind.Primary, Symbol.Check)
                        .Named($"Accept {id}")
                        .Hint(Text("FRIENDS_ACCEPT"))
                        .OnClick(() => Do(_friends.Accept(id))),
                    new Button("", icon: Symbol.Cancel).Named($"Deny {id}").Hint(Text("FRIENDS_DENY")).OnClick(() => Do(_friends.Deny(id)))
                )
            );
        }

        _rows.Add(Heading("FRIENDS"));
        foreach (var friend in _friends.Friends)
        {
            string id = friend.UserData!.UserId;
            var remove = new Button("", ButtonKind.Quiet, Symbol.Cancel).Named($"Remove {id}").Hint(Text("FRIENDS_REMOVE"));
            remove.OnClick(() => AskToRemove(friend));
            var join = new Button(Text("SESSION_INVITE_JOIN"), ButtonKind.Primary).Named($"Join {id}").OnClick(() => Join(id).Forget());
            AddItem(new FriendItem(friend, _users, _presence, _usersSettings, _time, Strings, () => ShowDetails(friend), join, remove));
        }

        if (_friends.Friends.Count == 0)
            _rows.Add(new Label(Text(_friends.WhyNobody), TypeScale.Body, Palette.Mist).Wraps());
        if (Root.Focus.Current is null)
            TakeFocus();
    }

    private Label Heading(string key) => new Label(Text(key), TypeScale.Label, Palette.Signal).Gap(top: Space.S);

    private void AddItem(UserItem item)
    {
        _items.Add(item);
        _rows.Add(item);
    }

    private void DropItems()
    {
        _items.ForEach(item => item.Dispose());
        _items.Clear();
    }

    private async Task Search()
    {
        // A copy to compare with later: if the player searches for Ann and types Anna before the
        // answer comes, the answer for Ann is dropped.
        string wanted = _wanted;
        var moment = new Label(Text("ONLINE_WORKING"), TypeScale.Body, Palette.Mist);
        _details.Clear();
        _details.Add(moment);
        var (reply, found) = await _friends.FindPlayer(wanted);
        // Only its own label, since a later search may have put another one here.
        moment.RemoveFromParent();
        if (!IsOpen || wanted != _wanted)
            return;
        _details.Clear();
        if (found is null)
        {
            _details.Add(new Label(Text(reply.Say("FRIENDS_NOT_FOUND")), TypeScale.Body, Palette.Mist).Wraps());
            return;
        }

        var ask = new Button(Text("FRIENDS_ASK"), ButtonKind.Primary, Symbol.AccountPlus).Named("Ask");
        ask.OnClick(() => Ask(found, ask).Forget());
        // Someone who is a friend already gets no button to ask him.
        ShowDetails(found.Nickname, _friends.IsPlayerAFriend(found.UserId) ? null : ask);
    }

    private void ShowDetails(FriendData friend) =>
        ShowDetails(friend.Nickname, new Button(Text("FRIENDS_REMOVE"), icon: Symbol.Cancel).Named("Remove").OnClick(() => AskToRemove(friend)));

    private void ShowDetails(string nickname, Button? action)
    {
        // Takes the earlier button off the screen too; Ask sees that by its Root being null and
        // then leaves the new details alone.
        _details.Clear();
        _details.Add(
            new Row(Space.S)
            {
                new Label(nickname, TypeScale.Heading).Shrinking().Named("Found").Grows(),
                new Button("", ButtonKind.Quiet, Symbol.Close).Named("CloseFound").OnClick(CloseFound),
            }.Packs(Align.Center)
        );
        _details.Add(action);
    }

    private void CloseFound()
    {
        _details.Clear();
        // The next search begins there.
        Root.Focus.Give(_find);
    }

    private async Task Ask(PlayerData player, Button ask)
    {
        // It keeps its place: a second press would otherwise hit what moves there.
        ask.Enabled = false;
        // Left by an earlier try, and removed so that the results don't pile up.
        _details.Find<Label>("Result")?.RemoveFromParent();
        var reply = await _friends.SendFriendRequest(player.UserId);
        // The player has searched for somebody else meanwhile, or has gone.
        if (ask.Root is null)
            return;
        // Only a call without an answer may be tried again; after yes or no the button stays off.
        ask.Enabled = reply == Reply.None;
        _details.Add(
            new Label(Text(reply.Say(yes: "FRIENDS_ASKED", no: "FRIENDS_NOT_ASKED")), TypeScale.Body, reply == Reply.Yes ? Palette.Go : Palette.Amber)
                .Wraps()
                .Named("Result")
        );
    }

    private async Task Join(string friend)
    {
        // Tested first, so that no call is made when the selected car lacks something.
        if (Departure.SelectedCarLacks(map: "") is { } lack)
        {
            Warn(lack);
            return;
        }

        // Belongs to this opening of the panel. IsOpen would be true again after closing and
        // reopening, and the player would be sent off unexpectedly.
        var closed = UntilClosed;
        // Asks for the room now, since the friend may have moved or left since the row was made.
        var answer = await _login.Ask(me => _getFriendInfo.Call(new GetFriendInfo.RequestData { UserId = me, FriendUserId = friend }));
        // He may have closed the list and opened it again meanwhile.
        if (closed.IsCancellationRequested)
            return;
        // A room name leads to the session. Without one, a yes with Onlinetime above 0 means that
        // he plays privately; a yes with 0 or without data, and a no, say that the session is
        // gone.
        if (answer.MultiplayerData is { Roomname: { Length: > 0 } room })
            MultiplayerInvitationScreen.SetOffTo(room);
        else
            Warn(
                answer.Reply.Say(no: "SESSION_GONE", yes: answer.MultiplayerData is { Onlinetime: > 0 } ? "FRIEND_PLAYS_PRIVATELY" : "SESSION_GONE")
            );
    }

    private void AskToRemove(FriendData friend) =>
        UIManager.Ask(
            "FRIENDS_REMOVE",
            // In quotes, since a name in capitals would be taken for the key of a text.
            $"“{friend.Nickname}”",
            "FRIENDS_REMOVE",
            "CANCEL_BUTTON",
            () =>
            {
                // The details may show the very friend who is being removed.
                _details.Clear();
                Do(_friends.Remove(friend.UserData!.UserId));
            },
            UntilClosed
        );

    /// <summary>The lists follow by themselves, also if there was nothing left to do; only a failure has to be told.</summary>
    private async void Do(Task<Reply> call)
    {
        // None means that the call failed. If the panel has closed meanwhile, the failure isn't
        // shown.
        if (await call == Reply.None && IsOpen)
            Warn("ONLINE_FAILED");
    }

    private static void Warn(string text) => UIManager.ShowPopup(PopupNames.OneButton, null, "WARNING_TITLE", text, "OK_BUTTON");
}
