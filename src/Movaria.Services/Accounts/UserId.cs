using System.Security.Cryptography;

namespace Movaria.Services.Accounts;

/// <summary>A user is known by 28 letters and digits.</summary>
public static class UserId
{
    public const int Length = 28;

    private const string Digits = "0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz";

    public static bool IsValid(string? text) => text is { Length: Length } && text.All(char.IsAsciiLetterOrDigit);

    /// <summary>The same installation is the same user on every server, and nobody can choose his id.</summary>
    public static string For(byte[] publicKey)
    {
        var rest = new BigInteger(SHA256.HashData(publicKey), isUnsigned: true);
        return string.Create(Length, rest, static (id, rest) =>
        {
            for (int i = 0; i < id.Length; i++)
            {
                rest = BigInteger.DivRem(rest, Digits.Length, out BigInteger digit);
                id[i] = Digits[(int)digit];
            }
        });
    }
}
