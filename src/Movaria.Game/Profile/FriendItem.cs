/*
 * Shows a friend's row and offers to join him while his last playing time counts as online. That
 * time comes from the friend's data at first and then from a listener on his presence; each change
 * runs Refresh, which sets the join button and the status. Dispose ends the listener and has to be
 * called when the row goes.
 */
using Movaria.Game.Online.Friends;
using Movaria.Game.Online.Watching;
using Movaria.Game.Saving;

namespace Movaria.Game.Profile;

/// <summary>A friend's row also says whether he is in a shared session, and leads there.</summary>
internal sealed class FriendItem : UserItem
{
    private readonly UsersSettings _settings;
    private readonly DataListener? _sessions;
    private readonly Button _join;
    private long _lastPlayingTime;

    public FriendItem(
        FriendData friend,
        UsersModule users,
        PlayerPresence presence,
        UsersSettings settings,
        InternetTime time,
        Strings strings,
        Action open,
        Button join,
        Button remove
    )
        : base(friend.UserData!, users, settings, time, strings, open, join, remove)
    {
        (_settings, _join, _lastPlayingTime) = (settings, join, friend.MultiplayerData?.Onlinetime ?? 0);
        var changed = new ValueChanged<long>();
        changed.OnValueChanged += playing =>
        {
            _lastPlayingTime = playing;
            Refresh();
        };
        // Can be null; the row then keeps the time from the friend's data.
        _sessions = presence.GetOnlineTimeListener(friend.UserData!.UserId);
        _sessions?.AddListener(changed);
        Refresh();
    }

    public override void Refresh()
    {
        base.Refresh();
        // Still null while the base class is made.
        if (_join is null)
            return;
        // Judged anew at each call, since a time that doesn't change still grows old. A hidden
        // button must not keep the focus, so it goes to the row's first element.
        _join.Visible = _settings.IsOnline(Time.UnixTimeMilliseconds, _lastPlayingTime);
        if (_join.Visible)
            Status = Strings.Get("FRIEND_PLAYING");
        else if (Root?.Focus is { } focus && focus.Current == _join)
            focus.Give(focus.FirstIn(this));
    }

    public override void Dispose()
    {
        _sessions?.Dispose();
        base.Dispose();
    }
}
