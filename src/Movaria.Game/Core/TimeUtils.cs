namespace Movaria.Game.Core;

/// <summary>Dates as whole seconds since 1970, in UTC.</summary>
public static class TimeUtils
{
    public static readonly DateTime ReferanceDate = DateTime.UnixEpoch;

    public static long TotalSeconds(DateTime dateTime) => (long)(dateTime - ReferanceDate).TotalSeconds;

    public static DateTime GetDate(long seconds) => ReferanceDate.AddSeconds(seconds);
}
