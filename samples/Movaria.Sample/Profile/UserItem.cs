/*
 * Shows users as rows with avatar, nickname and last time online. BasicUserItem draws the picture
 * and name; UserItem embeds one, adds the time line and keeps it current. Initialize fills in the
 * stored data at once, waits for the users module, then subscribes to new online times, which
 * arrive in SetOnlineTime. Since being online also depends on the present time, OnFrame repeats
 * the check at intervals. ResetListeners ends the subscription.
 */
using System.Globalization;
using Movaria.Game.Online.Friends;
using Movaria.Game.Online.Watching;
using Movaria.Game.Saving;
using Movaria.Sample.Shared;

namespace Movaria.Sample.Profile;

/// <summary>Picture and name of a user.</summary>
public sealed class BasicUserItem : Stack
{
    private readonly AvatarSettings _avatars;
    private readonly Icon _avatar;
    private readonly Label _nickname = new Label("", TypeScale.Subheading).Shrinking();

    public BasicUserItem(AvatarSettings avatars)
        : base(horizontal: true, Space.M)
    {
        _avatars = avatars;
        // Needs at least one sprite; entry 0 is shown until a user is set.
        _avatar = avatars.AvatarSprites[0].Icon(28, Palette.Signal);
        Align = Align.Center;
        Add(_avatar);
        Add(_nickname.Grows());
    }

    public void Initialize(Services.Requests.UserData? userData)
    {
        if (userData is null)
            return;
        var user = new UserData(userData);
        _nickname.Text = user.Nickname ?? "";
        SetAvatar(user.AvatarId);
    }

    public void SetAvatar(int id) => _avatar.Kind = _avatars.FindOrDefault(id);
}

/// <summary>Another user in a list, with his last sign of life. It keeps itself up to date.</summary>
public sealed class UserItem : SamplePanel
{
    [Inject]
    private UsersModule _usersModule;

    [Inject]
    private UsersSettings _userSettings;

    [Inject]
    private InternetTime _internetTime;

    [Inject]
    private AvatarSettings _avatarSettings;

    private readonly Row _view = new(Space.M);
    private readonly Label _onlineTime = new("", TypeScale.Small);
    /// <summary>
    /// Built in OnCreated, because it needs the injected _avatarSettings; Initialize must not run
    /// with a user before that.
    /// </summary>
    private BasicUserItem _user = null!;
    private ValueChanged<long>? _onlineTimeListenerValueChanged;
    private DataListener? _onlineTimeListener;
    private UserData? _userData;
    private long _lastOnlineTimeUnixTimestamp;
    private float _updateOnlineStatusTimer;

    public override Element View => _view;

    public bool IsOnline { get; private set; }

    public async Task Initialize(Services.Requests.UserData? userData)
    {
        if (userData is null)
            return;
        _userData = new UserData(userData);
        _user.Initialize(_userData);
        SetOnlineTime(_userData.OnlineTime);
        await _usersModule.InitializedTask;
        // The item may have been disabled during the wait; then no subscription is made.
        if (ActiveAndEnabled)
            SetListeners();
    }

    /// <summary>
    /// Does nothing while a listener exists, so repeated calls don't subscribe twice; to follow
    /// another user, call ResetListeners first.
    /// </summary>
    public void SetListeners()
    {
        if (_onlineTimeListener is not null || _userData is null)
            return;
        _onlineTimeListener = _usersModule.GetOnlineTimeListener(_userData.UserId);
        _onlineTimeListenerValueChanged = new ValueChanged<long>();
        _onlineTimeListenerValueChanged.OnValueChanged += SetOnlineTime;
        _onlineTimeListener?.AddListener(_onlineTimeListenerValueChanged);
    }

    public void ResetListeners()
    {
        _onlineTimeListener?.Dispose();
        (_onlineTimeListener, _onlineTimeListenerValueChanged) = (null, null);
    }

    protected override void OnCreated()
    {
        _user = new BasicUserItem(_avatarSettings);
        _view.Packs(Align.Center).Holding(new Column(2) { _user, _onlineTime }.Grows());
    }

    protected override void OnFrame()
    {
        _updateOnlineStatusTimer += Time.RealDelta;
        if (_userData is null || _updateOnlineStatusTimer <= _userSettings.UpdateOnlineStatusTimespan)
            return;
        _updateOnlineStatusTimer = 0;
        UpdateOnlineStatus();
    }

    protected override void OnDestroyed()
    {
        ResetListeners();
        View.RemoveFromParent();
    }

    /// <summary>
    /// The upper bound is the first millisecond of the year 10000, which FromUnixTimeMilliseconds
    /// would refuse with an exception. The text is in UTC: 1 gives 01/01/1970 00:00:00, while 0 and
    /// below give an empty text. The raw number is kept in either case, and the online check uses
    /// it.
    /// </summary>
    private void SetOnlineTime(long unixTimestamp)
    {
        _lastOnlineTimeUnixTimestamp = unixTimestamp;
        // A server can send any number.
        _onlineTime.Text = unixTimestamp is > 0 and < 253_402_300_800_000
            ? DateTimeOffset.FromUnixTimeMilliseconds(unixTimestamp).ToString("dd/MM/yyyy HH:mm:ss", CultureInfo.InvariantCulture)
            : "";
        UpdateOnlineStatus();
    }

    private void UpdateOnlineStatus()
    {
        IsOnline = _userSettings.IsOnline(_internetTime.UnixTimeMilliseconds, _lastOnlineTimeUnixTimestamp);
        _onlineTime.Color = IsOnline ? Palette.Go : Palette.Mist;
    }
}
