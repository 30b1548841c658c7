namespace Movaria.Game.Core;

/// <summary>
/// Dates as whole seconds since 1970, in UTC. For records and messages that hold dates in this form; those of the game hold
/// whole dates.
/// </summary>
public static class TimeUtils
{
    public static readonly DateTime ReferanceDate = DateTime.UnixEpoch;

    public static long TotalSeconds(DateTime dateTime) => (long)(dateTime - ReferanceDate).TotalSeconds;

    public static DateTime GetDate(long seconds) => ReferanceDate.AddSeconds(seconds);
}
