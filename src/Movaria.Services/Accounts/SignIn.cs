using System.Security.Cryptography;
using System.Text;
using System.Text.Json.Nodes;
using Movaria.Services.Functions;
using Movaria.Services.Storage;

namespace Movaria.Services.Accounts;

/// <summary>
/// An installation signs a challenge with its key and gets a token. Its first sign-in makes the account.
/// </summary>
internal sealed class SignIn(string server)
{
    private const long TokenMilliseconds = 24 * 3600 * 1000;
    private const long ChallengeMilliseconds = 60 * 1000;

    /// <param name="IsRenewal">For a session that has run out: it must not bring back an account that was deleted meanwhile.</param>
    private sealed record Proof(byte[]? PublicKey, string? Challenge, byte[]? Signature, bool IsRenewal);

    public void AddTo(FunctionTable table)
    {
        table.Add<JsonObject>("auth-challenge", Challenge, Callers.Anyone);
        table.Add<Proof>("auth-enter", Enter, Callers.Anyone);
        table.Add<JsonObject>("auth-signOut", (call, _) =>
        {
            call.Data.Execute("delete from tokens where hash = @Session", new { call.Caller.Session });
            call.End("", call.Caller.Session);
            return new { SignedOut = true };
        });
    }

    public static string Hash(string secret) => Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(secret)));

    public static object NewToken(CallContext call, string user, string? installation)
    {
        string token = Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(32));
        call.Data.Execute(
            "insert into tokens values (@hash, @user, @installation, @until)",
            new
            {
                hash = Hash(token),
                user,
                installation,
                until = call.Now + TokenMilliseconds,
            }
        );
        return new
        {
            UserId = user,
            Token = token,
            IsAnonymous = !Passwords.HasLogin(call, user),
        };
    }

    private static object Challenge(CallContext call, JsonObject nothing)
    {
        string value = Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(16));
        call.Data.Execute("insert into challenges values (@value, @until)", new { value, until = call.Now + ChallengeMilliseconds });
        return new { Challenge = value };
    }

    private object Enter(CallContext call, Proof proof)
    {
        if (proof is not { PublicKey: { Length: < 200 } key, Challenge: { Length: < 200 } challenge, Signature: { Length: < 200 } signature })
            throw new CallFailed(CallError.InvalidArgument, "key, challenge and signature are needed");
        bool isFresh = call.Data.Execute("delete from challenges where value = @challenge and until > @Now", new { challenge, call.Now }) == 1;
        if (!isFresh || !Installation.HasSigned(key, server, challenge, signature))
            throw new CallFailed(CallError.Unauthenticated, "the signature doesn't fit the challenge");

        string id = UserId.For(key);
        string? user = call.Data.QuerySingleOrDefault<string>("select member from installations where id = @id", new { id });
        if (user is null)
        {
            if (proof.IsRenewal)
                throw new CallFailed(CallError.Unauthenticated, "there is no such account any more");
            user = MakeAccount(call, id);
        }

        return NewToken(call, user, id);
    }

    private static string MakeAccount(CallContext call, string id)
    {
        string nickname = $"Driver {RandomNumberGenerator.GetInt32(1000, 10_000)}";
        // The account may be there without its installation, which has gone over to another one.
        call.Data.Execute(
            "insert into users values (@id, @nickname, @search, '{}') on conflict do nothing",
            new
            {
                id,
                nickname,
                search = nickname.ToLowerInvariant(),
            }
        );
        call.Data.Execute("insert into installations values (@id, @id) on conflict do nothing", new { id });
        return id;
    }
}
