namespace Movaria.Session.Timing;

/// <summary>
/// A moment in the time of the room, in steps of 0.02 s. Sent to others it means the same moment for all.
/// </summary>
public readonly record struct TickTimer(long Target)
{
    public const double TickSeconds = 0.02;

    public static readonly TickTimer None = default;

    public bool IsRunning => Target > 0;

    public static TickTimer After(NetSession session, double seconds) => new(Math.Max(1, session.Tick + (long)Math.Ceiling(seconds / TickSeconds)));

    public bool Expired(NetSession session) => IsRunning && session.Tick >= Target;

    public bool ExpiredOrNotRunning(NetSession session) => !IsRunning || session.Tick >= Target;

    /// <summary>Seconds that are left, none if the timer isn't running.</summary>
    public double? Remaining(NetSession session) => IsRunning ? Math.Max(0, Target * TickSeconds - session.Now) : null;
}
