/*
 * Shows the signed-in user's avatar, nickname and id next to a clock fed by InternetTime, and
 * opens the edit popup. What is shown of the user passes through Show, which sets _currentUserData
 * and the controls together. A user arrives by the login event or from Begin once the login has
 * finished, and leaves when the account is deleted; ClearLoginData then asks whether to sign in
 * anew. Edit waits for the popup's result and applies it to the current user.
 */
using System.Globalization;
using Movaria.Game.Online;
using Movaria.Game.Saving;
using Movaria.Sample.Shared;

namespace Movaria.Sample.Profile;

/// <summary>Who is signed in, and what time it is for the back end.</summary>
public sealed class UserPanel : SamplePanel
{
    private const float UpdateTimeTimespan = 1;

    [Inject]
    private InternetTime _internetTime;

    [Inject]
    private AvatarSettings _avatarSettings;

    private readonly Row _view = new Row(Space.L).Packs(Align.Center);
    private readonly Label _userIdText = new Label("", TypeScale.Small, Palette.Mist).Named("UserId");
    private readonly Label _timeText = new("", TypeScale.Small, Palette.Mist);
    private readonly EditUserPanel _editUserPanel;
    private readonly Icon _avatar = Symbol.Account.Icon(40, Palette.Signal);
    private readonly Label _nickname = new Label("", TypeScale.Heading).Shrinking().Named("Nickname");
    private UserData? _currentUserData;
    private float _updateTimeTimer;

    public UserPanel(EditUserPanel editUserPanel)
    {
        _editUserPanel = editUserPanel;
        _view.Holding(
            _avatar,
            new Column(2) { _nickname, _userIdText }.Wide(300),
            _timeText,
            new Button("Edit", icon: Symbol.Tune).Named("EditUser").OnClick(() => Edit().Forget())
        );
    }

    public override Element View => _view;

    public Task SetLoginData(Services.Requests.LoginUser.LoginData? loginData)
    {
        // A login with the id already shown changes nothing, so the same login coming twice, from
        // the event and from Begin, is drawn once.
        if (loginData?.UserData is { } user && user.UserId != _currentUserData?.UserId)
            Show(new UserData(user));
        return Task.CompletedTask;
    }

    /// <summary>The account is gone. The user may begin as a new one.</summary>
    public async Task ClearLoginData()
    {
        // Clearing first leaves no current id, so the next login passes the id test in
        // SetLoginData.
        Show(null);
        var answer = await Shared.GenericDialogPanel.ShowAsync(
            "Warning",
            "Are you sure you want to start again with a new user?",
            ButtonOptions.YesNoClose,
            showBackground: true
        );
        if (answer == SelectionOption.YES)
            await Try(nameof(UserPanel), "HandleAccountDeleting", () => LoginModule.Login());
        else
            Shared.SignedOutPanel.Show("Warning", "Please restart app if you want to play again as a new user!");
    }

    protected override void OnStarted()
    {
        // OnFrame lets more than a second pass before its first update; without this call the
        // clock would start out blank.
        ShowTime();
        Begin().Forget();
    }

    protected override void OnFrame()
    {
        _updateTimeTimer += Time.RealDelta;
        if (_updateTimeTimer <= UpdateTimeTimespan)
            return;
        _updateTimeTimer = 0;
        ShowTime();
    }

    protected override void OnDestroyed()
    {
        LoginModule.OnLoggingIn -= HandleUserLoggingIn;
        LoginModule.OnAccountDeleting -= HandleAccountDeleting;
    }

    private async Task Begin()
    {
        // Subscribed before the first await, so a login that finishes during the wait is heard
        // too.
        LoginModule.OnLoggingIn += HandleUserLoggingIn;
        LoginModule.OnAccountDeleting += HandleAccountDeleting;
        await LoginModule.LoginFinishedTask;
        await SetLoginData(LoginModule.LoginData);
    }

    private void HandleUserLoggingIn(EventOperationState state, Services.Requests.LoginUser.LoginData? loginData)
    {
        if (state == EventOperationState.Finished)
            SetLoginData(loginData).Forget();
    }

    private void HandleAccountDeleting(EventOperationState state, Services.Requests.UserData? userData)
    {
        if (state == EventOperationState.Finished)
            ClearLoginData().Forget();
    }

    private async Task Edit()
    {
        // The user is read after the wait, because deleting the account may have cleared it
        // meanwhile. The property setters below also write into the record, so the next edit
        // starts from the saved values.
        var changed = await _editUserPanel.ShowAsync(_currentUserData);
        if (!changed.WasChanged || _currentUserData is not { } user)
            return;
        (user.Nickname, user.AvatarId) = (changed.Nickname, changed.AvatarId);
        Show(user);
    }

    private void Show(UserData? user)
    {
        _currentUserData = user;
        (_userIdText.Text, _nickname.Text) = (user?.UserId ?? "", user?.Nickname ?? "");
        _avatar.Kind = _avatarSettings.FindOrDefault(user?.AvatarId ?? 0);
    }

    private void ShowTime() => _timeText.Text = _internetTime.UtcNow.ToString("dd/MM/yyyy HH:mm:ss", CultureInfo.InvariantCulture);
}
