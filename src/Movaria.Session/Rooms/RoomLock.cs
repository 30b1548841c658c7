using System.Security.Cryptography;
using System.Text;

namespace Movaria.Session.Rooms;

/// <summary>
/// Checks a room's password without knowing it. The password never travels: a visitor proves that he knows it, with a
/// proof that is good for one time only. Who steals the lock can't open it either.
/// </summary>
public sealed class RoomLock
{
    internal const int SaltLength = 16;
    internal const int KeyLength = 32;
    private const int Rounds = 100_000;

    private readonly byte[] _hash;

    private RoomLock(byte[] salt, byte[] hash) => (Salt, _hash) = (salt, hash);

    internal byte[] Salt { get; }

    public static RoomLock For(string password)
    {
        byte[] salt = RandomNumberGenerator.GetBytes(SaltLength);
        return new RoomLock(salt, SHA256.HashData(Key(password, salt)));
    }

    /// <summary>
    /// The name of the private room that friends mean who look for the same things with the same password. Takes as long as
    /// proving, so that nobody guesses the password from the name.
    /// </summary>
    public static string NameFor(string password, IReadOnlyDictionary<string, string> properties)
    {
        string same = string.Join(
            '\n',
            properties.OrderBy(property => property.Key, StringComparer.Ordinal).Select(property => $"{property.Key}={property.Value}")
        );
        return $"Room_{Convert.ToHexStringLower(Key(password, SHA256.HashData(Encoding.UTF8.GetBytes(same))).AsSpan(0, 16))}";
    }

    /// <summary>Takes some hundredths of a second, on purpose.</summary>
    internal static byte[] Prove(string password, ReadOnlySpan<byte> salt, ReadOnlySpan<byte> challenge)
    {
        byte[] key = Key(password, salt);
        return Mix(key, HMACSHA256.HashData(SHA256.HashData(key), challenge));
    }

    internal bool IsOpenedBy(ReadOnlySpan<byte> proof, ReadOnlySpan<byte> challenge)
    {
        byte[] key = Mix(proof, HMACSHA256.HashData(_hash, challenge));
        return CryptographicOperations.FixedTimeEquals(SHA256.HashData(key), _hash);
    }

    private static byte[] Key(string password, ReadOnlySpan<byte> salt) =>
        Rfc2898DeriveBytes.Pbkdf2(Encoding.UTF8.GetBytes(password.Normalize()), salt, Rounds, HashAlgorithmName.SHA256, KeyLength);

    private static byte[] Mix(ReadOnlySpan<byte> a, ReadOnlySpan<byte> b)
    {
        var mixed = new byte[KeyLength];
        for (int i = 0; i < KeyLength; i++)
            mixed[i] = (byte)(a[i] ^ b[i]);
        return mixed;
    }
}
