namespace Movaria.Game.Online;

/// <summary>The calendar time for timers and stamps. No time service is asked: it is the machine's, and always at hand.</summary>
public sealed class InternetTime
{
    public DateTime UtcNow => DateTime.UtcNow;

    public long UnixTimeSeconds => new DateTimeOffset(UtcNow).ToUnixTimeSeconds();

    public long UnixTimeMilliseconds => new DateTimeOffset(UtcNow).ToUnixTimeMilliseconds();

    public bool HasAccurateTime => true;

    public static DateTime GetNextUtcMidnight(DateTime referenceUtc) => referenceUtc.Date.AddDays(1);

    public Task<bool> EnsureAccurateAsync(float timeout) => Task.FromResult(HasAccurateTime);
}
