using System.Security.Cryptography;
using System.Text;
using System.Text.Json.Nodes;
using System.Text.Json.Serialization;
using Movaria.Services.Storage;

namespace Movaria.Services.Functions;

/// <summary>
/// Everyone starts as a guest, known by a key that only this device has. With a name and a password the same account
/// can be used elsewhere. Keys, tokens and passwords are stored as hashes only.
/// </summary>
internal static class AccountFunctions
{
    private const int Rounds = 210_000;
    private const long TokenDays = 60;

    private sealed record Guest(string DeviceKey);

    private sealed record Login(string Name, string Password)
    {
        [JsonIgnore]
        public byte[] Hash { get; init; } = [];
    }

    private sealed record Me(string UserId);

    private sealed record ChangeInfo(string UserId, JsonObject Data);

    private sealed record StoredLogin(string User, byte[] Hash);

    public static void AddTo(FunctionTable table, byte[] secret)
    {
        Login WithHash(Login login) => login with { Hash = HashPassword(login, secret) };
        table.Add<Guest>("auth-guest", EnterAsGuest, Callers.Anyone);
        table.Add<Login>("auth-signIn", SignIn, Callers.Anyone, WithHash);
        table.Add<Login>("auth-link", Link, prepare: WithHash);
        table.Add<JsonObject>("auth-signOut", (call, _) => call.Data.Execute("delete from tokens where user = @User", new { call.User }));
        table.Add<Me>("login-loginUser", (call, me) =>
        {
            call.RequireMe(me.UserId);
            return new { UserData = Users.Get(call, call.User) };
        });
        table.Add<ChangeInfo>("login-changeUserInfo", ChangeUserInfo);
        table.Add<Me>("login-deleteUser", Delete);
    }

    public static string Hash(string secret) => Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(secret)));

    private static object EnterAsGuest(CallContext call, Guest guest)
    {
        if (guest.DeviceKey is not { Length: >= 32 and <= 128 })
            throw new CallFailed(CallError.InvalidArgument, "the device key has 32 to 128 characters");
        string hash = Hash(guest.DeviceKey);
        string? user = call.Data.QuerySingleOrDefault<string>("select user from devices where hash = @hash", new { hash });
        if (user is null)
        {
            user = Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(10));
            string nickname = $"Driver {RandomNumberGenerator.GetInt32(1000, 10_000)}";
            call.Data.Execute("insert into users values (@user, @nickname, '{}')", new { user, nickname });
            call.Data.Execute("insert into devices values (@hash, @user)", new { hash, user });
        }

        return NewToken(call, user);
    }

    private static object SignIn(CallContext call, Login login)
    {
        var stored = call.Data.QuerySingleOrDefault<StoredLogin>("select user, hash from logins where name = @Name", new { login.Name });
        if (stored is null || !CryptographicOperations.FixedTimeEquals(login.Hash, stored.Hash))
            throw new CallFailed(CallError.Unauthenticated, "name or password is wrong");
        return NewToken(call, stored.User);
    }

    private static object Link(CallContext call, Login login)
    {
        if (login.Name is not { Length: >= 3 and <= 64 } || login.Password is not { Length: >= 8 and <= 128 })
            throw new CallFailed(CallError.InvalidArgument, "the name needs 3 characters, the password 8");
        int linked = call.Data.Execute(
            "insert into logins values (@Name, @User, @Hash) on conflict do nothing",
            new
            {
                login.Name,
                call.User,
                login.Hash,
            }
        );
        return new { Linked = linked == 1, Error = linked == 1 ? null : "this name is taken" };
    }

    private static object ChangeUserInfo(CallContext call, ChangeInfo change)
    {
        call.RequireMe(change.UserId);
        JsonObject data = Users.Get(call, call.User)!;
        foreach ((string key, JsonNode? value) in change.Data)
        {
            if (key is not ("userId" or "onlinetime"))
                data[key] = value?.DeepClone();
        }

        string nickname = string.Concat(data["nickname"]?.ToString().Where(c => !char.IsControl(c)) ?? []).Trim();
        if (nickname.Length is < 3 or > 20 || data.ToJsonString().Length > 4000)
            return new { Changed = false, Error = "a nickname has 3 to 20 characters" };
        data.Remove("nickname");
        call.Data.Execute(
            "update users set nickname = @nickname, data = @data where id = @User",
            new
            {
                nickname,
                data = data.ToJsonString(),
                call.User,
            }
        );
        return new { Changed = true };
    }

    private static object Delete(CallContext call, Me me)
    {
        call.RequireMe(me.UserId);
        foreach (string friend in call.Data.Query<string>("select friend from friends where user = @User", new { call.User }).ToArray())
            call.Stamp("friends", friend);
        call.Data.Execute(
            """
            delete from users where id = @User; delete from tokens where user = @User; delete from devices where user = @User;
            delete from logins where user = @User; delete from friends where @User in (user, friend);
            delete from requests where @User in (sender, target); delete from invitations where @User in (sender, target);
            delete from links where user = @User; delete from saves where user = @User;
            delete from nodes where path like '%/' || @User || '/%';
            """,
            new { call.User }
        );
        return new { Deleted = true };
    }

    private static object NewToken(CallContext call, string user)
    {
        string token = Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(32));
        long until = call.Now + TokenDays * 24 * 3600 * 1000;
        call.Data.Execute("delete from tokens where until < @Now", new { call.Now });
        call.Data.Execute(
            "insert into tokens values (@hash, @user, @until)",
            new
            {
                hash = Hash(token),
                user,
                until,
            }
        );
        return new { UserId = user, Token = token };
    }

    /// <summary>Each name has its own salt, which nobody can know in advance.</summary>
    private static byte[] HashPassword(Login login, byte[] secret)
    {
        if (login.Name is null || login.Password is not { Length: <= 128 })
            throw new CallFailed(CallError.InvalidArgument, "name or password is missing");
        byte[] salt = HMACSHA256.HashData(secret, Encoding.UTF8.GetBytes(login.Name.ToLowerInvariant()));
        return Rfc2898DeriveBytes.Pbkdf2(Encoding.UTF8.GetBytes(login.Password.Normalize()), salt, Rounds, HashAlgorithmName.SHA256, 32);
    }
}
