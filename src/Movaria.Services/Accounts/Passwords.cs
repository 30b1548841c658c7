using System.Security.Cryptography;
using System.Text;
using System.Text.Json.Serialization;
using Movaria.Services.Functions;
using Movaria.Services.Storage;

namespace Movaria.Services.Accounts;

/// <summary>
/// Lets an account be used on a second machine by name and password. Only hashes are kept. What changes who may open an
/// account needs the key of an installation: with a stolen session alone nobody stays in it.
/// </summary>
internal sealed class Passwords(byte[] secret, SignIn signIn, Tokens tokens)
{
    private const int Rounds = 210_000;
    private const int MostTries = 10;
    private const long TriesMilliseconds = 10 * Counts.Minute;

    private sealed record Login(string? Name, string? Password) : SignIn.Proof
    {
        [JsonIgnore]
        public string Hash { get; init; } = "";
    }

    private sealed record StoredLogin(string User, string Hash);

    public void AddTo(FunctionTable table)
    {
        table.Add<Login>("auth-signIn", Enter, Callers.Anyone, CountTry, WithHash);
        table.Add<Login>("auth-link", Link, Callers.SignedIn, CountTry, WithHash);
        table.Add<SignIn.Proof>("auth-unlink", Unlink);
    }

    public static bool HasLogin(CallContext call, string user) =>
        call.Data.QuerySingle<int>("select count(*) from logins where member = @user", new { user }) > 0;

    /// <summary>Hashing takes long, so it comes last: nobody gets it without a right to it.</summary>
    private static Login CountTry(CallContext call, Login login)
    {
        if (login.Name is not { Length: >= 3 and <= 64 } || login.Password is not { Length: >= 8 and <= 128 })
            throw new CallFailed(CallError.InvalidArgument, "the name needs 3 characters, the password 8");
        Counts.Take(call, Tries(call, login), MostTries, TriesMilliseconds);
        return login;
    }

    private object Enter(CallContext call, Login login)
    {
        var stored = call.Data.QuerySingleOrDefault<StoredLogin>("select member, hash from logins where name = @name", new { name = Known(login) });
        if (stored is null || !CryptographicOperations.FixedTimeEquals(Encoding.ASCII.GetBytes(login.Hash), Encoding.ASCII.GetBytes(stored.Hash)))
            throw new CallFailed(CallError.Unauthenticated, "name or password is wrong");

        Counts.Forget(call, Tries(call, login));
        // An installation that signs goes over to this account, and finds it again at its next start.
        if (login.Signature is not null)
            call.Data.Execute(
                "update installations set member = @User where id = @installation",
                new { stored.User, installation = signIn.Require(call, login) }
            );
        call.Note($"{stored.User} has signed in by name");
        return tokens.New(call, stored.User);
    }

    private object Link(CallContext call, Login login)
    {
        RequireOwnInstallation(call, login);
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
        if (linked == 0)
            throw new CallFailed(CallError.AlreadyExists, "this name is taken");
        call.Note($"{call.User} can be opened by name");
        return new { Linked = true };
    }

    /// <summary>
    /// From now on only this installation opens the account, and whoever knew the password is out. The installation that
    /// made the account can always come back, so nobody can take it from its owner in this way.
    /// </summary>
    private object Unlink(CallContext call, SignIn.Proof proof)
    {
        string installation = RequireOwnInstallation(call, proof);
        int unlinked = call.Data.Execute("delete from logins where member = @User", new { call.User });
        call.Data.Execute("delete from installations where member = @User and id <> @installation", new { call.User, installation });
        List<string> ended = call.Data.Query<string>(
            "delete from tokens where member = @User and hash <> @Session returning hash",
            new { call.User, call.Caller.Session }
        );
        ended.ForEach(session => call.End("", session));
        call.Note($"{call.User} can't be opened by name any more");
        return new { Unlinked = unlinked > 0 };
    }

    private string RequireOwnInstallation(CallContext call, SignIn.Proof proof)
    {
        string id = signIn.Require(call, proof);
        return call.Data.QuerySingleOrDefault<string>("select member from installations where id = @id", new { id }) == call.User
            ? id
            : throw new CallFailed(CallError.PermissionDenied, "the installation belongs to another account");
    }

    /// <summary>Each name has its own salt, which nobody can know in advance.</summary>
    private Login WithHash(Login login)
    {
        byte[] salt = HMACSHA256.HashData(secret, Encoding.UTF8.GetBytes(Known(login)));
        byte[] password = Encoding.UTF8.GetBytes(login.Password!.Normalize());
        return login with { Hash = Convert.ToHexString(Rfc2898DeriveBytes.Pbkdf2(password, salt, Rounds, HashAlgorithmName.SHA256, 32)) };
    }

    /// <summary>Guesses are counted for each network, so that those of a stranger don't keep the owner out.</summary>
    private static string Tries(CallContext call, Login login) => $"password of {Known(login)} from {call.From}";

    private static string Known(Login login) => login.Name!.ToLowerInvariant();
}
