namespace Movaria.Session.Timing;

/// <summary>
/// Lets something happen every so many seconds of a room's time. Another room has another clock: there it is due at once.
/// </summary>
public struct Interval(double seconds)
{
    private NetSession? _session;
    private double _due;

    public bool IsDue(NetSession session)
    {
        if (session == _session && session.Now < _due)
            return false;
        (_session, _due) = (session, session.Now + seconds);
        return true;
    }
}
