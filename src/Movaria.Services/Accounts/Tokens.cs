using System.Security.Cryptography;
using System.Text;
using Movaria.Services.Functions;
using Movaria.Services.Storage;

namespace Movaria.Services.Accounts;

/// <summary>
/// What opens a session. A token says whose it is, under the back end's seal, so calls can be counted by player before any
/// of them has reached the database. Only its hash is kept.
/// </summary>
internal sealed class Tokens(byte[] secret)
{
    public object New(CallContext call, string user)
    {
        string text = user + Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(16));
        string token = text + Seal(text);
        call.Data.Execute(
            "insert into tokens values (@hash, @user, @until)",
            new
            {
                hash = Hash(token),
                user,
                until = call.Now + Counts.Day,
            }
        );
        return new
        {
            UserId = user,
            Token = token,
            IsAnonymous = !Passwords.HasLogin(call, user),
        };
    }

    /// <summary>Whose token it is or was; null if nobody has ever got it.</summary>
    public string? FindUser(string? token)
    {
        if (token is null || token.Length <= UserId.Length)
            return null;
        int end = Math.Max(UserId.Length, token.Length - Seal("").Length);
        bool isOurs = CryptographicOperations.FixedTimeEquals(Encoding.UTF8.GetBytes(Seal(token[..end])), Encoding.UTF8.GetBytes(token[end..]));
        return isOurs ? token[..UserId.Length] : null;
    }

    public static string Hash(string token) => Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(token)));

    private string Seal(string text) => Convert.ToHexStringLower(HMACSHA256.HashData(secret, Encoding.UTF8.GetBytes($"token\n{text}")).AsSpan(0, 16));
}
