using System.Buffers.Binary;
using System.Text;

namespace Movaria.Session.Wire;

/// <summary>Writes a message into a buffer that is kept for the next one.</summary>
public sealed class WireWriter
{
    private byte[] _bytes = new byte[256];

    public int Length { get; private set; }

    public ReadOnlySpan<byte> Written => _bytes.AsSpan(0, Length);

    public WireWriter Clear()
    {
        Length = 0;
        return this;
    }

    public void Byte(byte value) => Take(1)[0] = value;

    public void Bool(bool value) => Byte(value ? (byte)1 : (byte)0);

    public void UShort(ushort value) => BinaryPrimitives.WriteUInt16LittleEndian(Take(2), value);

    public void Short(short value) => BinaryPrimitives.WriteInt16LittleEndian(Take(2), value);

    public void Int(int value) => BinaryPrimitives.WriteInt32LittleEndian(Take(4), value);

    public void UInt(uint value) => BinaryPrimitives.WriteUInt32LittleEndian(Take(4), value);

    public void Long(long value) => BinaryPrimitives.WriteInt64LittleEndian(Take(8), value);

    public void Float(float value) => BinaryPrimitives.WriteSingleLittleEndian(Take(4), value);

    public void Text(string value)
    {
        int length = Encoding.UTF8.GetByteCount(value);
        UShort(checked((ushort)length));
        Encoding.UTF8.GetBytes(value, Take(length));
    }

    /// <summary>Bytes with their length in front.</summary>
    public void Block(ReadOnlySpan<byte> bytes)
    {
        UShort(checked((ushort)bytes.Length));
        Raw(bytes);
    }

    public void Raw(ReadOnlySpan<byte> bytes) => bytes.CopyTo(Take(bytes.Length));

    /// <summary>Leaves room for a length; <see cref="EndBlock"/> fills it in.</summary>
    public int BeginBlock()
    {
        UShort(0);
        return Length;
    }

    public void EndBlock(int start) => BinaryPrimitives.WriteUInt16LittleEndian(_bytes.AsSpan(start - 2), checked((ushort)(Length - start)));

    /// <summary>Changes a byte that was written before, such as a count.</summary>
    public void Patch(int position, byte value) => _bytes[position] = value;

    private Span<byte> Take(int count)
    {
        int end = Length + count;
        if (end > _bytes.Length)
            Array.Resize(ref _bytes, Math.Max(end, _bytes.Length * 2));
        Span<byte> taken = _bytes.AsSpan(Length, count);
        Length = end;
        return taken;
    }
}
