using System.Globalization;
using Movaria.Game.Online;
using Movaria.Game.Online.Friends;
using Movaria.Game.Online.Watching;
using Movaria.Game.Saving;
using Movaria.Services.Requests;

namespace Movaria.Game.Profile;

/// <summary>A row with another player: his name, whether he is online, and what can be done. It keeps itself up to date.</summary>
internal class UserItem : Panel, IDisposable
{
    /// <summary>A server can send any number.</summary>
    private static readonly long LatestTime = DateTimeOffset.MaxValue.ToUnixTimeMilliseconds();

    private readonly Strings _strings;
    private readonly InternetTime _time;
    private readonly UsersSettings _settings;
    private readonly DataListener? _listener;
    private readonly Icon _dot = Symbol.Account.Icon(24);
    private readonly Label _seen = new("", TypeScale.Small, Palette.Mist);
    private long _lastOnlineTime;

    public UserItem(
        UserData user,
        UsersModule users,
        UsersSettings settings,
        InternetTime time,
        Strings strings,
        params ReadOnlySpan<Element?> buttons
    )
        : base(PanelLook.Solid)
    {
        (_strings, _time, _settings, _lastOnlineTime) = (strings, time, settings, user.OnlineTime);
        (Tint, Height, Padding) = (Palette.Paper.WithAlpha(12), 64, new Edges(20, 8));
        var names = new Column(2) { new Label(new PlayerData(user).Nickname, TypeScale.Subheading).Shrinking(), _seen };
        Add(new Row(Space.M) { _dot, names.Grows(), new Row(Space.S).Holding(buttons) }.Packs(Align.Center));

        var changed = new ValueChanged<long>();
        changed.OnValueChanged += time =>
        {
            _lastOnlineTime = time;
            Refresh();
        };
        _listener = users.GetOnlineTimeListener(user.UserId);
        _listener?.AddListener(changed);
        Refresh();
    }

    protected Strings Strings => _strings;

    protected InternetTime Time => _time;

    protected string Status
    {
        set => _seen.Text = value;
    }

    /// <summary>Time passes: whoever was online a moment ago may be so no longer.</summary>
    public virtual void Refresh()
    {
        bool isOnline = _settings.IsOnline(_time.UnixTimeMilliseconds, _lastOnlineTime);
        _dot.Color = isOnline ? Palette.Go : Palette.Mist;
        _seen.Text =
            isOnline ? _strings.Get("FRIEND_ONLINE")
            : _lastOnlineTime <= 0 || _lastOnlineTime > LatestTime ? _strings.Get("FRIEND_OFFLINE")
            : DateTimeOffset.FromUnixTimeMilliseconds(_lastOnlineTime).ToString("dd/MM/yyyy HH:mm:ss", CultureInfo.InvariantCulture);
    }

    public virtual void Dispose() => _listener?.Dispose();
}
