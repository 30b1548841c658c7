using Movaria.Services.Storage;

namespace Movaria.Services.Functions;

/// <summary>How often somebody has done something, for limits that neither a restart nor another node may lift.</summary>
internal static class Counts
{
    public const long Minute = 60 * 1000,
        Day = 24 * 60 * Minute;

    /// <summary>Counts one more, and throws if that is too often. The time begins with the first one.</summary>
    public static void Take(CallContext call, string what, int most, long milliseconds)
    {
        long number = call.Data.QuerySingle<long>(
            """
            insert into counts values (@what, 1, @until) on conflict (what) do update set
                number = case when counts.until between @Now and @latest then counts.number + 1 else 1 end,
                until = case when counts.until between @Now and @latest then counts.until else excluded.until end
            returning number
            """,
            new
            {
                what,
                call.Now,
                until = call.Now + milliseconds,
                latest = call.Latest + milliseconds,
            }
        );
        if (number > most)
            throw new CallFailed(CallError.ResourceExhausted, "too often; try again later");
    }

    public static void Forget(CallContext call, string what) => call.Data.Execute("delete from counts where what = @what", new { what });
}
