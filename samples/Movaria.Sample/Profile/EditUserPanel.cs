/*
 * Lets the signed-in user edit nickname and avatar, log out or delete the account in one popup.
 * Show or ShowAsync hands it a user; SetUserData fills the fields and keeps the user in
 * _currentUserData, which Save later needs for the id. Save, Logout and Delete call the back end
 * and on success go through Finish, which hides the popup and raises OnUserInfoChanged; on failure
 * an error is shown and Finish is not reached. Login and logout events refill an open popup, so
 * its fields follow a change of user.
 */
using Movaria.Game.Online;
using Movaria.Game.Online.Accounts;
using Movaria.Sample.Shared;
using Movaria.Services.Requests;
using SelectionOption = Movaria.Sample.Shared.SelectionOption;

namespace Movaria.Sample.Profile;

/// <summary>
/// Nickname and AvatarId count only when WasChanged is true. Logging out, deleting and closing all
/// report Empty, so a receiver must test the flag before copying them.
/// </summary>
public readonly record struct UserInfoChangedData(bool WasChanged, string Nickname, int AvatarId)
{
    public static UserInfoChangedData Empty => new(false, "", 0);
}

/// <summary>Changes name and picture, signs out, or deletes the account. It closes when that has worked.</summary>
public sealed class EditUserPanel : PopupPanel
{
    [Inject]
    private ChangeUserInfo.Request _changeUserInfo;

    private readonly AvatarSettings _avatarSettings;
    private readonly Icon _avatar = Symbol.Account.Icon(64, Palette.Signal);
    private readonly DropDown _avatarDropdown;
    private readonly TextField _nicknameInput = new TextField(placeholder: "Nickname", maxLength: 20).Named("NicknameInput");
    private readonly Label _userIdText = new("", TypeScale.Small, Palette.Mist);
    private readonly Button _logoutButton = new Button("Log out").Named("Logout");
    private UserData? _currentUserData;

    public EditUserPanel(AvatarSettings avatarSettings)
    {
        _avatarSettings = avatarSettings;
        _avatarDropdown = new DropDown(0, [.. avatarSettings.AvatarSprites.Select((_, id) => id == 0 ? "Default" : $"Avatar {id}")])
        {
            Signs = avatarSettings.AvatarSprites,
        }.Named("AvatarDropdown");
        _avatarDropdown.Changed += HandleAvatarChanged;
        _logoutButton.OnClick(() => Logout().Forget());
        Fill(
            new Column(Space.M)
            {
                new Row(Space.M)
                {
                    new Label("Profile", TypeScale.Heading).Grows(),
                    new Button("", ButtonKind.Quiet, Symbol.Close).Named("CloseProfile").OnClick(OnBack),
                }.Packs(Align.Center),
                new Row(Space.M) { _avatar, _avatarDropdown.Grows() }.Packs(Align.Center),
                _nicknameInput,
                _userIdText,
                new Button("Save", ButtonKind.Primary).Named("SaveProfile").OnClick(() => Save().Forget()),
                new Row(Space.M)
                {
                    _logoutButton.Grows(),
                    new Button("Delete account", ButtonKind.Danger).Named("DeleteUser").OnClick(() => Delete().Forget()).Grows(),
                },
            }
        );
    }

    /// <summary>Comes once each time the panel closes.</summary>
    public event Action<UserInfoChangedData>? OnUserInfoChanged;

    /// <summary>The next result.</summary>
    public Task<UserInfoChangedData> ShowAsync(Services.Requests.UserData? userData)
    {
        // Take must be subscribed before Show, because Show(null) raises OnUserInfoChanged at
        // once; subscribed later, the task would miss that result and go on waiting.
        var result = new TaskCompletionSource<UserInfoChangedData>();
        OnUserInfoChanged += Take;
        Show(userData);
        return result.Task;

        void Take(UserInfoChangedData changed)
        {
            // Unsubscribing makes this a single use: a second SetResult on the same source would
            // throw when the panel closes again.
            OnUserInfoChanged -= Take;
            result.SetResult(changed);
        }
    }

    public void Show(Services.Requests.UserData? userData)
    {
        // Without a user there is nothing to change.
        if (userData is not null)
            Appear();
        SetUserData(userData);
    }

    /// <summary>
    /// A null user leaves the fields alone and only reports Empty, which ends a pending ShowAsync.
    /// For a real user the fields are overwritten, and a missing nickname becomes an empty text.
    /// </summary>
    public void SetUserData(Services.Requests.UserData? userData)
    {
        if (userData is null)
        {
            OnUserInfoChanged?.Invoke(UserInfoChangedData.Empty);
            return;
        }

        var user = _currentUserData = new UserData(userData);
        _nicknameInput.Set(user.Nickname ?? "");
        _userIdText.Text = user.UserId;
        HandleAvatarChanged(user.AvatarId);
        _logoutButton.Visible = !LoginModule.IsLoggedInAsAnonymous;
    }

    /// <summary>
    /// Serves both the drop-down's Changed event and SetUserData. With notify: false the selection
    /// made here doesn't raise Changed and come back into this method. An id of -1, a user without
    /// an avatar, selects entry 0, "Default", while the icon lookup gets the raw -1 and leaves the
    /// fallback to FindOrDefault.
    /// </summary>
    public void HandleAvatarChanged(int id)
    {
        _avatarDropdown.Select(Math.Max(id, 0), notify: false);
        _avatar.Kind = _avatarSettings.FindOrDefault(id);
    }

    /// <summary>For <see cref="LinkConfiguration"/>: whether to go over to the account that has the identity already.</summary>
    public async Task<Game.Online.Accounts.SelectionOption> PopupAccountSwitchConfirmation() =>
        await Ask(
            "Account switch",
            "An existing account linked to this login method was detected. Are you sure you want to logout and login with that account?"
        )
            ? Game.Online.Accounts.SelectionOption.YES
            : Game.Online.Accounts.SelectionOption.NO;

    public override void OnBack()
    {
        Finish(UserInfoChangedData.Empty);
        _currentUserData = null;
    }

    protected override void OnStarted()
    {
        LoginModule.OnLoggingIn += HandleUserLoggingIn;
        LoginModule.OnLoggingOut += HandleUserLoggingOut;
        LoginModule.OnAccountDeleting += HandleAccountDeleting;
    }

    protected override void OnDestroyed()
    {
        LoginModule.OnLoggingIn -= HandleUserLoggingIn;
        LoginModule.OnLoggingOut -= HandleUserLoggingOut;
        LoginModule.OnAccountDeleting -= HandleAccountDeleting;
    }

    /// <summary>
    /// Does nothing with an empty nickname or without a user, and the popup stays open. Both inputs
    /// are read before the call, so what the listener gets is exactly what was sent, even if the
    /// user types on while waiting.
    /// </summary>
    private Task Save()
    {
        string nickname = _nicknameInput.Text;
        int avatarId = _avatarDropdown.Selected;
        if (nickname == "" || _currentUserData is not { } user)
            return Task.CompletedTask;
        return Try(nameof(UserPanel), "OnSaveProfileClicked", async () =>
        {
            // The keys are the ones that UserData reads back, so they must change together.
            var body = new ChangeUserInfo.RequestData
            {
                UserId = user.UserId,
                Data = new() { ["nickname"] = nickname, ["avatarid"] = avatarId },
            };
            var response = await _changeUserInfo.Call(body, UntilDisabled);
            if (response.HasFailed)
                Shared.ErrorPanel.ShowMessage(response);
            else
                Finish(new UserInfoChangedData(true, nickname, avatarId));
        });
    }

    private Task Delete() =>
        Leave(
            "Are you sure you want to Delete all your data?",
            async () => (await LoginModule.DeleteAccount()).HasFailed,
            "User not deleted!",
            "OnDeleteUserClicked"
        );

    private Task Logout() =>
        Leave(
            "Are you sure you want to Logout? If you uninstall the app you will lose your data!",
            async () => (await LoginModule.Logout()).HasFailed,
            "User not logget out!",
            "OnLogoutUserClicked"
        );

    /// <summary>
    /// Shared path of Logout and Delete: ask, act, then close. The delegate returns true when the
    /// operation did not work, so true leads to the error and false to Finish. An answer other than
    /// YES, closing the dialog included, ends it before the operation starts.
    /// </summary>
    private async Task Leave(string question, Func<Task<bool>> fails, string failure, string methodName)
    {
        if (!await Ask("Warning", question))
            return;
        await Try(nameof(UserPanel), methodName, async () =>
        {
            if (await fails())
                Shared.ErrorPanel.ShowMessage(failure);
            else
                Finish(UserInfoChangedData.Empty);
        });
    }

    private async Task<bool> Ask(string title, string message) =>
        await Shared.GenericDialogPanel.ShowAsync(title, message, ButtonOptions.YesNoClose, showBackground: true) == SelectionOption.YES;

    private void Finish(UserInfoChangedData changed)
    {
        Hide();
        OnUserInfoChanged?.Invoke(changed);
    }

    /// <summary>
    /// The IsShown test matters: SetUserData with null raises OnUserInfoChanged, which a hidden
    /// popup has no reason to do.
    /// </summary>
    private void HandleUserLoggingIn(EventOperationState state, Services.Requests.LoginUser.LoginData? loginData)
    {
        if (state == EventOperationState.Finished && IsShown)
            SetUserData(loginData?.UserData);
    }

    private void HandleUserLoggingOut(EventOperationState state, Services.Requests.UserData? userData)
    {
        if (state == EventOperationState.Finished && IsShown)
            SetUserData(userData);
    }

    /// <summary>
    /// Unlike the login and logout handlers this runs for a hidden popup too, so the deleted user
    /// isn't kept. With no user left, Save returns without a call.
    /// </summary>
    private void HandleAccountDeleting(EventOperationState state, Services.Requests.UserData? userData)
    {
        if (state != EventOperationState.Finished)
            return;
        _currentUserData = null;
        _nicknameInput.Set("");
    }
}
