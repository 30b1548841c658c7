using System.Buffers.Binary;
using System.Security.Cryptography;

namespace Movaria.Session.Sealing;

/// <summary>
/// Encrypts and authenticates the packets between one player and a server. The player gets it with his ticket; the
/// server derives it again from its secret whenever it sees the key's number.
/// </summary>
public sealed record PacketKey
{
    private const int SecretLength = 32;

    private readonly byte[] _secret;

    private PacketKey(ulong number, byte[] secret) => (Number, _secret) = (number, secret);

    /// <summary>Travels in the open. It begins with the second in which the key was made.</summary>
    public ulong Number { get; }

    private static uint Second => (uint)(Environment.TickCount64 / 1000);

    public static PacketKey For(byte[] serverSecret, ulong number)
    {
        Span<byte> text = stackalloc byte[16];
        "packets\0"u8.CopyTo(text);
        BinaryPrimitives.WriteUInt64LittleEndian(text[8..], number);
        return new PacketKey(number, HMACSHA256.HashData(serverSecret, text));
    }

    public static PacketKey New(byte[] serverSecret) =>
        For(serverSecret, (ulong)Second << 32 | BinaryPrimitives.ReadUInt32LittleEndian(RandomNumberGenerator.GetBytes(4)));

    public static PacketKey Parse(string text)
    {
        byte[] bytes = Convert.FromBase64String(text);
        return bytes.Length == 8 + SecretLength
            ? new PacketKey(BinaryPrimitives.ReadUInt64LittleEndian(bytes), bytes[8..])
            : throw new FormatException("that is no key for packets");
    }

    /// <summary>How long ago this process has made the key with this number.</summary>
    internal static TimeSpan AgeOf(ulong number) => TimeSpan.FromSeconds(unchecked(Second - (uint)(number >> 32)));

    /// <summary>For the player, over a safe way.</summary>
    public override string ToString()
    {
        byte[] bytes = new byte[8 + SecretLength];
        BinaryPrimitives.WriteUInt64LittleEndian(bytes, Number);
        _secret.CopyTo(bytes, 8);
        return Convert.ToBase64String(bytes);
    }

    /// <summary>Each direction has a key of its own, so no packet can be sent back to who made it.</summary>
    internal AesGcm Way(bool toServer) => new(HMACSHA256.HashData(_secret, toServer ? "to the server"u8 : "to the player"u8), SealedWay.TagLength);
}
