/*
 * Builds a row with another player's nickname, his online state or last time online, and the
 * buttons the caller hands in. The constructor lays out the row and then listens for new online
 * times; each one lands in `_lastOnlineTime` and goes through Refresh, which sets the dot's colour
 * and the text. Online is a matter of the current time too, so Refresh must also be called as time
 * passes, not only when a value arrives. Dispose lets go of the listener.
 */
using System.Globalization;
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

    /// <param name="open">Null if there is nothing more to see of him.</param>
    public UserItem(
        UserData user,
        UsersModule users,
        UsersSettings settings,
        InternetTime time,
        Strings strings,
        Action? open,
        params ReadOnlySpan<Element?> buttons
    )
        : base(PanelLook.Solid)
    {
        (_strings, _time, _settings, _lastOnlineTime) = (strings, time, settings, user.OnlineTime);
        (Tint, Height, Padding) = (Palette.Paper.WithAlpha(12), 64, new Edges(20, 8));
        var names = new Column(2) { new Label(new PlayerData(user).Nickname, TypeScale.Subheading).Shrinking(), _seen };
        var who = new Row(Space.M) { _dot, names.Grows() }.Packs(Align.Center);
        // Without an action the nickname and dot are laid out bare, so they take no clicks and
        // show no hover.
        Element area = open is null
            ? who
            : new Opener { who }
                .Named($"Open {user.UserId}")
                .OnClick(open);
        Add(new Row(Space.M) { area.Grows(), new Row(Space.S).Holding(buttons) });

        var changed = new ValueChanged<long>();
        // Subscribed before the listener gets it, so a value that comes during AddListener isn't
        // lost.
        changed.OnValueChanged += time =>
        {
            _lastOnlineTime = time;
            Refresh();
        };
        _listener = users.GetOnlineTimeListener(user.UserId);
        _listener?.AddListener(changed);
        // Needed even with a listener, which may be null or silent for now. Being virtual, it runs
        // an override before the subclass's constructor body.
        Refresh();
    }

    protected Strings Strings => _strings;

    protected InternetTime Time => _time;

    /// <summary>
    /// Lasts only until the next Refresh of this class, which writes the same label.
    /// </summary>
    protected string Status
    {
        set => _seen.Text = value;
    }

    /// <summary>Time passes: whoever was online a moment ago may be so no longer.</summary>
    public virtual void Refresh()
    {
        bool isOnline = _settings.IsOnline(_time.UnixTimeMilliseconds, _lastOnlineTime);
        _dot.Color = isOnline ? Palette.Go : Palette.Mist;
        // Times of 0 or less, or past the latest date, read as plain offline;
        // FromUnixTimeMilliseconds would throw for the latter. The date shown is in UTC.
        _seen.Text =
            isOnline ? _strings.Get("FRIEND_ONLINE")
            : _lastOnlineTime <= 0 || _lastOnlineTime > LatestTime ? _strings.Get("FRIEND_OFFLINE")
            : DateTimeOffset.FromUnixTimeMilliseconds(_lastOnlineTime).ToString("dd/MM/yyyy HH:mm:ss", CultureInfo.InvariantCulture);
    }

    public virtual void Dispose() => _listener?.Dispose();

    private sealed class Opener : ClickControl
    {
        protected override void Paint(Painter painter)
        {
            var area = LocalBounds;
            area.Inflate(8, 0);
            // The fill's alpha follows the hover value: 0.5 gives 14.
            if (Hover.Value > 0)
                painter.Fill(area, Palette.Paper.WithAlpha((byte)(28 * Hover.Value)), Corner.Small);
            PaintRing(painter, Corner.Small);
        }
    }
}
