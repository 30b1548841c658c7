using System.Data.Common;
using System.Security.Cryptography;
using Movaria.Services.Requests;
using Movaria.Services.Storage;

namespace Movaria.Services.Functions;

/// <summary>
/// Says whether a livery may be shown to others. A machine can't judge a picture, so everything is allowed until a
/// moderator has blocked its fingerprint; what matters is that the picture belongs to the fingerprint.
/// </summary>
internal static class LiveryCheck
{
    private const int LongestImage = 4_000_000;

    public static void AddTo(FunctionTable table) =>
        table.Add<LiveryModerationCheck.RequestData>(
            "liveryModeration-check",
            (call, check) =>
            {
                bool isBlocked =
                    call.Data.QuerySingle<int>(
                        "select count(*) from liveries where status = 'blocked' and fingerprint in (@LiveryFingerprint, @RenderFingerprint)",
                        new { check.LiveryFingerprint, check.RenderFingerprint }
                    ) > 0;
                call.Note($"{call.User} {(isBlocked ? "may not show" : "shows")} the livery {check.LiveryFingerprint}");
                return new
                {
                    Status = isBlocked ? LiveryModerationCheck.Blocked : LiveryModerationCheck.Allowed,
                    DecisionId = check.RenderFingerprint![..16],
                };
            },
            begin: (call, check) =>
            {
                call.RequireMe(check.UserId);
                return check;
            },
            prepare: RequireFingerprint,
            longest: LongestImage + Limits.Body
        );

    /// <summary>A moderator's decision on a livery or its picture; from now on nobody may show it.</summary>
    public static void Block(DbConnection data, string fingerprint) =>
        data.Execute(
            "insert into liveries values (@fingerprint, @status) on conflict (fingerprint) do update set status = excluded.status",
            new { fingerprint, status = LiveryModerationCheck.Blocked }
        );

    /// <summary>SHA-256 in small hexadecimal digits.</summary>
    public static bool IsFingerprint(string? text) => text is { Length: 64 } && text.All(char.IsAsciiHexDigitLower);

    private static LiveryModerationCheck.RequestData RequireFingerprint(LiveryModerationCheck.RequestData check)
    {
        if (!IsFingerprint(check.LiveryFingerprint))
            throw new CallFailed(CallError.InvalidArgument, "liveryFingerprint is none");
        if (check.ImageBase64 is not { Length: > 0 and < LongestImage })
            throw new CallFailed(CallError.InvalidArgument, "imageBase64 param is empty or too long");
        var image = new byte[check.ImageBase64.Length];
        return
            Convert.TryFromBase64String(check.ImageBase64, image, out int length)
            && Convert.ToHexStringLower(SHA256.HashData(image.AsSpan(0, length))) == check.RenderFingerprint
            ? check
            : throw new CallFailed(CallError.InvalidArgument, "the image doesn't belong to its fingerprint");
    }
}
