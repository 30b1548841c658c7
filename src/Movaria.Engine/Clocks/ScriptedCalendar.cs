namespace Movaria.Engine.Clocks;

/// <summary>The date in plays and tests. It begins on the same morning every time, goes on with the game's clock, and can be set.</summary>
public sealed class ScriptedCalendar(Clock time) : TimeProvider
{
    // A Monday. It lies in the past, so that a play on a player's own files leaves no date behind that is still to come.
    private DateTimeOffset _set = new(2025, 6, 2, 9, 0, 0, TimeSpan.Zero);
    private double _setAt;

    public override TimeZoneInfo LocalTimeZone => Zone;

    /// <summary>Where the player is.</summary>
    public TimeZoneInfo Zone { get; set; } = TimeZoneInfo.Utc;

    public override DateTimeOffset GetUtcNow() => _set + TimeSpan.FromSeconds(time.RealNow - _setAt);

    public void Set(DateTimeOffset now) => (_set, _setAt) = (now, time.RealNow);

    public void Advance(TimeSpan by) => Set(GetUtcNow() + by);
}
