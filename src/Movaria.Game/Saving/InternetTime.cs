using Movaria.Game.Core;

namespace Movaria.Game.Saving;

/// <summary>
/// The calendar time for timers, stamps and whatever comes once a day. It is the machine's, but never runs back: after
/// a clock has been set back, it stands still until real time has caught up. A server may correct it, as long as the
/// game runs.
/// </summary>
public sealed class InternetTime(TimeProvider clock, PersistentDataManager saves, Log log) : FrameModule
{
    /// <summary>A server can be wrong or mean harm. It moves the calendar by a day at most, and nothing of that is kept.</summary>
    private static readonly TimeSpan MostCorrection = TimeSpan.FromDays(1);

    /// <summary>Machines without a battery begin in 1970; more than that is no time at all.</summary>
    private static readonly TimeSpan MostBelieved = TimeSpan.FromDays(100 * 365);

    /// <summary>A clock that was wrong by years, once, must not keep the player's rewards away for as long.</summary>
    private static readonly TimeSpan LongestStandstill = TimeSpan.FromDays(7);

    private Action? _onInitialized;

    /// <summary>The latest time of this machine's calendar, and the latest that was shown, which a server may have corrected.</summary>
    private DateTime _latest = DateTime.UnixEpoch,
        _shown = DateTime.UnixEpoch;

    /// <summary>By how much the server's clock is ahead of the machine's; null without one.</summary>
    private TimeSpan? _correction;

    /// <summary>By how much this time is ahead of the machine's, beyond a standstill.</summary>
    private TimeSpan _ahead;

    /// <summary>Runs at once for those who come late.</summary>
    public event Action OnInitialized
    {
        add
        {
            if (IsInitialized)
                value();
            else
                _onInitialized += value;
        }
        remove => _onInitialized -= value;
    }

    /// <summary>Whether the latest time seen in earlier runs is known.</summary>
    public bool IsInitialized { get; private set; }

    public bool HasAccurateTime => IsInitialized;

    public DateTime UtcNow
    {
        get
        {
            var now = MachineCalendar.Now;
            if (_correction is not null && (ServersTime.UtcDateTime - now).Duration() <= MostCorrection)
                now = ServersTime.UtcDateTime;
            return now > _shown ? now : _shown;
        }
    }

    /// <summary>The same on the player's own clock: his day begins with his midnight. Another time zone may set it back.</summary>
    public DateTime LocalNow => DateTime.SpecifyKind(TimeZoneInfo.ConvertTimeFromUtc(UtcNow, clock.LocalTimeZone), DateTimeKind.Unspecified);

    /// <summary>The time by which players compare who is online: the server's, if there is one.</summary>
    public long UnixTimeMilliseconds => ServersTime.ToUnixTimeMilliseconds();

    public long UnixTimeSeconds => ServersTime.ToUnixTimeSeconds();

    private DateTimeOffset ServersTime => clock.GetUtcNow() + (_correction ?? TimeSpan.Zero);

    private (DateTime Now, TimeSpan Ahead) MachineCalendar
    {
        get
        {
            var machine = clock.GetUtcNow().UtcDateTime;
            var ahead =
                machine >= _latest ? TimeSpan.Zero
                : _latest - machine - _ahead > LongestStandstill ? _latest - machine - LongestStandstill
                : _ahead;
            return (machine + ahead > _latest ? machine + ahead : _latest, ahead);
        }
    }

    public static DateTime GetNextUtcMidnight(DateTime referenceUtc) => referenceUtc.Date.AddDays(1);

    /// <summary>
    /// For dates from an imported record: another machine's clock may have been wrong, and nobody waits longer for it than
    /// he would have here.
    /// </summary>
    public DateTime NoLaterThan(DateTime due, TimeSpan longestWait) => due - UtcNow > longestWait ? UtcNow + longestWait : due;

    /// <param name="ahead">By how much the server's clock is ahead of this machine's.</param>
    public void Correct(TimeSpan ahead)
    {
        Remember();
        _correction = ahead.Duration() < MostBelieved ? ahead : null;
    }

    /// <summary>Answers at once, since the machine's clock is always at hand. Call it when the saved records can be read.</summary>
    public Task<bool> EnsureAccurateAsync(float timeout)
    {
        if (!IsInitialized)
            Initialize();
        return Task.FromResult(HasAccurateTime);
    }

    /// <summary>Dispose the answer to be spared the call.</summary>
    public IDisposable SubscribeInitializedOnce(Action? callback)
    {
        if (callback is null)
            return Disposable.Empty;
        if (IsInitialized)
        {
            callback();
            return Disposable.Empty;
        }

        OnInitialized += Once;
        return new ActionDisposable(() => OnInitialized -= Once);

        void Once()
        {
            OnInitialized -= Once;
            callback();
        }
    }

    protected override void BeginFrame() => Remember();

    private void Initialize()
    {
        var seen = saves.GetData<CalendarData>();
        var lastSeen = seen.LastSeen.ToUniversalTime();
        _latest = lastSeen > _latest ? lastSeen : _latest;
        _ahead = TimeSpan.FromSeconds(seen.SecondsAhead);
        IsInitialized = true;
        Remember();
        try
        {
            _onInitialized?.Invoke();
        }
        catch (Exception exception)
        {
            log.Error(exception, "[InternetTime] A subscriber has failed");
        }

        _onInitialized = null;
    }

    /// <summary>Keeps the latest time, so that the calendar never runs back, whatever happens to the clocks.</summary>
    private void Remember()
    {
        _shown = UtcNow;
        var calendar = MachineCalendar;
        if (calendar == (_latest, _ahead))
            return;

        (_latest, _ahead) = calendar;
        if (!IsInitialized)
            return;
        // The record is only marked, so it is written together with whatever the player does at this time.
        var seen = saves.GetData<CalendarData>();
        (seen.LastSeen, seen.SecondsAhead) = (_latest, _ahead.TotalSeconds);
        saves.SaveData<CalendarData>();
    }
}
