using System.Security.Cryptography;
using System.Text;
using System.Text.Json.Nodes;
using System.Text.Json.Serialization;
using Movaria.Services.Functions;
using Movaria.Services.Storage;

namespace Movaria.Services.Accounts;

/// <summary>
/// Lets an account be used on a second machine by name and password. Only hashes are kept.
/// </summary>
internal sealed class Passwords(byte[] secret)
{
    private const int Rounds = 210_000;
    private const int MostTries = 10;
    private const long TriesMilliseconds = 10 * 60 * 1000;

    private sealed record Login(string? Name, string? Password)
    {
        [JsonIgnore]
        public string Hash { get; init; } = "";
    }

    private sealed record StoredLogin(string User, string Hash);

    public void AddTo(FunctionTable table)
    {
        table.Add<Login>("auth-signIn", SignIn, Callers.Anyone, CountTry, WithHash);
        table.Add<Login>("auth-link", Link, Callers.SignedIn, CountTry, WithHash);
        table.Add<JsonObject>("auth-unlink", Unlink);
    }

    public static bool HasLogin(CallContext call, string user) =>
        call.Data.QuerySingle<int>("select count(*) from logins where member = @user", new { user }) > 0;

    /// <summary>Hashing takes long, so it comes last: nobody gets it without a right to it.</summary>
    private static void CountTry(CallContext call, Login login)
    {
        if (login.Name is not { Length: >= 3 and <= 64 } || login.Password is not { Length: >= 8 and <= 128 })
            throw new CallFailed(CallError.InvalidArgument, "the name needs 3 characters, the password 8");
        string name = Known(login);
        call.Data.Execute("delete from tries where since < @oldest", new { oldest = call.Now - TriesMilliseconds });
        long tries = call.Data.QuerySingle<long>(
            "insert into tries values (@name, 1, @Now) on conflict (name) do update set tried = tries.tried + 1 returning tried",
            new { name, call.Now }
        );
        if (tries > MostTries)
            throw new CallFailed(CallError.ResourceExhausted, "too many tries; wait ten minutes");
    }

    private static object SignIn(CallContext call, Login login)
    {
        var stored = call.Data.QuerySingleOrDefault<StoredLogin>("select member, hash from logins where name = @name", new { name = Known(login) });
        if (stored is null || !CryptographicOperations.FixedTimeEquals(Encoding.ASCII.GetBytes(login.Hash), Encoding.ASCII.GetBytes(stored.Hash)))
            throw new CallFailed(CallError.Unauthenticated, "name or password is wrong");

        call.Data.Execute("delete from tries where name = @name", new { name = Known(login) });
        // The installation goes over to this account, and finds it again at its next start.
        string? installation = call.FindInstallation();
        call.Data.Execute("update installations set member = @User where id = @installation", new { stored.User, installation });
        return Accounts.SignIn.NewToken(call, stored.User, installation);
    }

    private static object Link(CallContext call, Login login)
    {
        if (HasLogin(call, call.User))
            throw new CallFailed(CallError.FailedPrecondition, "the account has a name already");
        int linked = call.Data.Execute(
            "insert into logins values (@name, @User, @Hash) on conflict do nothing",
            new
            {
                name = Known(login),
                call.User,
                login.Hash,
            }
        );
        return linked == 1 ? new { Linked = true } : throw new CallFailed(CallError.AlreadyExists, "this name is taken");
    }

    private static object Unlink(CallContext call, JsonObject nothing) =>
        new { Unlinked = call.Data.Execute("delete from logins where member = @User", new { call.User }) > 0 };

    /// <summary>Each name has its own salt, which nobody can know in advance.</summary>
    private Login WithHash(Login login)
    {
        byte[] salt = HMACSHA256.HashData(secret, Encoding.UTF8.GetBytes(Known(login)));
        byte[] password = Encoding.UTF8.GetBytes(login.Password!.Normalize());
        return login with { Hash = Convert.ToHexString(Rfc2898DeriveBytes.Pbkdf2(password, salt, Rounds, HashAlgorithmName.SHA256, 32)) };
    }

    private static string Known(Login login) => login.Name!.ToLowerInvariant();
}
