using System.Buffers.Binary;
using System.Text;

namespace Movaria.Session.Wire;

/// <summary>The sender of this message is broken or hostile.</summary>
public sealed class BadMessageException(string message) : Exception(message);

/// <summary>Reads what others sent. Whatever can't be right ends in a <see cref="BadMessageException"/>.</summary>
public ref struct WireReader(ReadOnlySpan<byte> bytes)
{
    private static readonly UTF8Encoding StrictUtf8 = new(false, throwOnInvalidBytes: true);
    private ReadOnlySpan<byte> _rest = bytes;

    public readonly int Left => _rest.Length;

    public readonly ReadOnlySpan<byte> Rest => _rest;

    public byte Byte() => Take(1)[0];

    public bool Bool() =>
        Byte() switch
        {
            0 => false,
            1 => true,
            _ => throw new BadMessageException("neither true nor false"),
        };

    public ushort UShort() => BinaryPrimitives.ReadUInt16LittleEndian(Take(2));

    public short Short() => BinaryPrimitives.ReadInt16LittleEndian(Take(2));

    public int Int() => BinaryPrimitives.ReadInt32LittleEndian(Take(4));

    public uint UInt() => BinaryPrimitives.ReadUInt32LittleEndian(Take(4));

    public long Long() => BinaryPrimitives.ReadInt64LittleEndian(Take(8));

    public float Float()
    {
        float value = BinaryPrimitives.ReadSingleLittleEndian(Take(4));
        return float.IsFinite(value) ? value : throw new BadMessageException("not a number");
    }

    public int Int(int lowest, int highest)
    {
        int value = Int();
        return value >= lowest && value <= highest ? value : throw new BadMessageException("number out of range");
    }

    /// <summary>
    /// Line breaks and other control characters are taken out: they could break a list or a log, or turn the writing round
    /// so that it reads as something else.
    /// </summary>
    public string Text(int longest)
    {
        int length = UShort();
        if (length > longest * 4)
            throw new BadMessageException("text too long");

        string text;
        try
        {
            text = StrictUtf8.GetString(Take(length));
        }
        catch (DecoderFallbackException)
        {
            throw new BadMessageException("not a text");
        }

        if (text.Length > longest)
            throw new BadMessageException("text too long");
        return text.Any(IsControl) ? string.Concat(text.Where(letter => !IsControl(letter))) : text;
    }

    private static bool IsControl(char letter) => char.IsControl(letter) || letter is >= '\u202A' and <= '\u202E' or >= '\u2066' and <= '\u2069';

    public ReadOnlySpan<byte> Block(int longest)
    {
        int length = UShort();
        return length <= longest ? Take(length) : throw new BadMessageException("block too long");
    }

    public ReadOnlySpan<byte> Take(int count)
    {
        if (count > _rest.Length)
            throw new BadMessageException("message too short");
        ReadOnlySpan<byte> taken = _rest[..count];
        _rest = _rest[count..];
        return taken;
    }

    public readonly void End()
    {
        if (!_rest.IsEmpty)
            throw new BadMessageException("message too long");
    }
}
