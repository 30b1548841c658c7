using System.Security.Cryptography;

namespace Movaria.Game.Online.Accounts;

/// <summary>What a sign-in handler needs to talk to its provider.</summary>
public static class LoginUtils
{
    private const string Alphabet = "0123456789ABCDEFGHIJKLMNOPQRSTUVXYZabcdefghijklmnopqrstuvwxyz-._";

    /// <summary>Nobody can guess it.</summary>
    public static string GenerateRandomString(int length) => RandomNumberGenerator.GetString(Alphabet, Math.Max(length, 0));
}
