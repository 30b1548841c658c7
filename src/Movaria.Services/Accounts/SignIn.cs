using System.Security.Cryptography;
using System.Text.Json.Nodes;
using Movaria.Services.Functions;
using Movaria.Services.Storage;

namespace Movaria.Services.Accounts;

/// <summary>
/// An installation signs a challenge with its key and gets a token. Its first sign-in makes the account.
/// </summary>
/// <param name="server">The name by which clients call it.</param>
/// <param name="accountsPerDay">New ones from one network.</param>
internal sealed class SignIn(string server, Tokens tokens, int accountsPerDay)
{
    public const long ChallengeMilliseconds = 60 * 1000;

    /// <summary>A signed answer to a challenge. Only the installation itself can make it, and it is good once.</summary>
    internal record Proof
    {
        public byte[]? PublicKey { get; init; }

        public string? Challenge { get; init; }

        public byte[]? Signature { get; init; }
    }

    /// <param name="IsRenewal">For a session that has run out: it must not bring back an account that was deleted meanwhile.</param>
    /// <param name="Nickname">How a new account's player wants to be called.</param>
    private sealed record Entry(bool IsRenewal, string? Nickname) : Proof;

    public void AddTo(FunctionTable table)
    {
        table.Add<JsonObject>("auth-challenge", Challenge, Callers.Anyone);
        table.Add<Entry>("auth-enter", Enter, Callers.Anyone);
        table.Add<JsonObject>("auth-signOut", (call, _) =>
        {
            call.Data.Execute("delete from tokens where hash = @Session", new { call.Caller.Session });
            call.End("", call.Caller.Session);
            return new { SignedOut = true };
        });
    }

    /// <summary>The id of the installation that has signed.</summary>
    public string Require(CallContext call, Proof proof)
    {
        if (proof is not { PublicKey: { Length: < 200 } key, Challenge: { Length: < 200 } challenge, Signature: { Length: < 200 } signature })
            throw new CallFailed(CallError.InvalidArgument, "key, challenge and signature are needed");
        bool isFresh = call.Data.Execute("delete from challenges where value = @challenge and until > @Now", new { challenge, call.Now }) == 1;
        return isFresh && Installation.HasSigned(key, server, challenge, signature)
            ? UserId.For(key)
            : throw new CallFailed(CallError.Unauthenticated, "the signature doesn't fit the challenge");
    }

    private static object Challenge(CallContext call, JsonObject nothing)
    {
        string value = Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(16));
        call.Data.Execute("insert into challenges values (@value, @until)", new { value, until = call.Now + ChallengeMilliseconds });
        return new { Challenge = value };
    }

    private object Enter(CallContext call, Entry entry)
    {
        string id = Require(call, entry);
        string? known = call.Data.QuerySingleOrDefault<string>("select member from installations where id = @id", new { id });
        if (known is null && entry.IsRenewal)
            throw new CallFailed(CallError.Unauthenticated, "there is no such account any more");

        bool isNew = known is null && MakeAccount(call, id, entry.Nickname);
        string user = known ?? id;
        call.Note($"{user} has signed in");
        object session = tokens.New(call, user);
        // Comes last, since the others who open an account from the same network wait from here to the transaction's end.
        if (isNew)
            Counts.Take(call, $"accounts from {call.From}", accountsPerDay, Counts.Day);
        return session;
    }

    /// <returns>False if the account was there without its installation, which had gone over to another one.</returns>
    private static bool MakeAccount(CallContext call, string id, string? wanted)
    {
        string nickname = Users.NicknameFrom(wanted ?? "") ?? $"Driver {RandomNumberGenerator.GetInt32(1000, 10_000)}";
        bool isNew =
            call.Data.Execute(
                "insert into users values (@id, @nickname, @search, '{}', @Now) on conflict do nothing",
                new
                {
                    id,
                    nickname,
                    search = nickname.ToLowerInvariant(),
                    call.Now,
                }
            ) > 0;
        if (isNew)
            call.Note($"{id} has a new account");
        call.Data.Execute("insert into installations values (@id, @id) on conflict do nothing", new { id });
        return isNew;
    }
}
