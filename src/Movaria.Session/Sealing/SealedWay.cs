using System.Buffers.Binary;
using System.Security.Cryptography;

namespace Movaria.Session.Sealing;

/// <summary>
/// Encrypted packets in one direction between a player and a server. After the encrypted content come the
/// authentication tag, the key's number and a counter that never repeats.
/// </summary>
internal sealed class SealedWay(PacketKey key, bool toServer) : IDisposable
{
    public const int TagLength = 16;

    /// <summary>Bytes that each packet grows by.</summary>
    public const int Overhead = TagLength + 16;

    /// <summary>Packets overtake each other on their way, but not by more than this.</summary>
    private const int Window = 1024;

    private readonly AesGcm _seal = key.Way(toServer);
    private readonly ulong[] _seen = new ulong[Window / 64];
    private readonly Lock _lock = new();
    private ulong _count;

    /// <summary>The key's number in a packet that has come, or null if it is too short to be sealed.</summary>
    public static ulong? NumberIn(ReadOnlySpan<byte> packet) =>
        packet.Length <= Overhead ? null : BinaryPrimitives.ReadUInt64LittleEndian(packet[^16..]);

    /// <summary>Seals the content in its place; there has to be room for the rest behind it.</summary>
    public void Seal(Span<byte> packet)
    {
        lock (_lock)
        {
            Span<byte> open = packet[^16..];
            BinaryPrimitives.WriteUInt64LittleEndian(open, key.Number);
            BinaryPrimitives.WriteUInt64LittleEndian(open[8..], ++_count);
            Span<byte> content = packet[..^Overhead];
            _seal.Encrypt(Nonce(_count, stackalloc byte[12]), content, content, packet.Slice(content.Length, TagLength), open);
        }
    }

    /// <summary>False for what somebody else has made, changed or repeated.</summary>
    public bool TryOpen(Span<byte> packet)
    {
        ReadOnlySpan<byte> open = packet[^16..];
        ulong count = BinaryPrimitives.ReadUInt64LittleEndian(open[8..]);
        Span<byte> content = packet[..^Overhead];
        lock (_lock)
        {
            if (count == 0 || count + Window <= _count || count <= _count && IsSeen(count))
                return false;
            try
            {
                _seal.Decrypt(Nonce(count, stackalloc byte[12]), content, packet.Slice(content.Length, TagLength), content, open);
            }
            catch (CryptographicException)
            {
                return false;
            }

            Remember(count);
            return true;
        }
    }

    public void Dispose() => _seal.Dispose();

    private static Span<byte> Nonce(ulong count, Span<byte> nonce)
    {
        nonce.Clear();
        BinaryPrimitives.WriteUInt64LittleEndian(nonce, count);
        return nonce;
    }

    private bool IsSeen(ulong count) => (_seen[count % Window / 64] & 1UL << (int)(count % 64)) != 0;

    private void Remember(ulong count)
    {
        if (count > _count + Window)
            Array.Clear(_seen);
        else
        {
            for (ulong passed = _count + 1; passed < count; passed++)
                _seen[passed % Window / 64] &= ~(1UL << (int)(passed % 64));
        }

        _seen[count % Window / 64] |= 1UL << (int)(count % 64);
        _count = Math.Max(_count, count);
    }
}
