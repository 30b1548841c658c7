/*
 * Turns a motion sample into whole-number steps and back. Nothing in the bytes marks the fields,
 * so Write and Read must keep the same order, widths and step constants. Places, speeds and
 * turning are clamped before the cast, so a value out of range stops at the limit instead of
 * wrapping; time wraps on purpose, and Read undoes that with the receiver's clock.
 */
using Movaria.Session.Wire;

namespace Movaria.Session.Motion;

/// <summary>
/// Packs a sample into 24 bytes: places to 1 cm, directions to 0.1 degrees. Packed numbers are always finite and in
/// range, so a received sample needs no further checks.
/// </summary>
internal static class MotionCodec
{
    private const float PlaceStep = 0.01f;
    private const float SpeedStep = 0.01f;
    private const float TurnStep = 0.03f;
    private const int LargestPlace = (1 << 23) - 1;
    /// <summary>
    /// 1/√2: in a unit quaternion no number but the largest can exceed this.
    /// </summary>
    private const float LargestComponent = 0.70710678f;

    public static void Write(WireWriter writer, in MotionSample sample)
    {
        writer.UShort((ushort)(long)Math.Round(sample.Time * 1000));
        Place(writer, sample.Position.X);
        Place(writer, sample.Position.Y);
        Place(writer, sample.Position.Z);
        Rotation(writer, sample.Rotation);
        writer.Short(Speed(sample.Velocity.X));
        writer.Short(Speed(sample.Velocity.Y));
        writer.Short(Speed(sample.Velocity.Z));
        writer.Byte(Turn(sample.Turning.X));
        writer.Byte(Turn(sample.Turning.Y));
        writer.Byte(Turn(sample.Turning.Z));
    }

    /// <summary>Only thousandths of a minute travel; <paramref name="now"/> tells which minute.</summary>
    public static MotionSample Read(ref WireReader reader, double now)
    {
        long nowMs = (long)Math.Round(now * 1000);
        // The signed 16-bit difference picks the moment nearest to now, so a sample must be within
        // about 32 s of it. With now at 65540 ms (low bits 4), a received 65530 gives -10, thus
        // 65.530 s.
        double time = (nowMs + (short)(reader.UShort() - (ushort)nowMs)) / 1000.0;
        return new MotionSample(
            time,
            new Vector3(Place(ref reader), Place(ref reader), Place(ref reader)),
            Rotation(ref reader),
            new Vector3(reader.Short(), reader.Short(), reader.Short()) * SpeedStep,
            new Vector3((sbyte)reader.Byte(), (sbyte)reader.Byte(), (sbyte)reader.Byte()) * TurnStep
        );
    }

    private static void Place(WireWriter writer, float metres)
    {
        int steps = (int)Math.Clamp(MathF.Round(metres / PlaceStep), -LargestPlace, LargestPlace);
        writer.UShort((ushort)steps);
        writer.Byte((byte)(steps >> 16));
    }

    /// <summary>
    /// The signed high byte restores the sign: -1 step travels as 0xFFFF and 0xFF.
    /// </summary>
    private static float Place(ref WireReader reader) => (reader.UShort() | (sbyte)reader.Byte() << 16) * PlaceStep;

    private static short Speed(float value) => (short)Math.Clamp(MathF.Round(value / SpeedStep), short.MinValue, short.MaxValue);

    private static byte Turn(float value) => (byte)(sbyte)Math.Clamp(MathF.Round(value / TurnStep), sbyte.MinValue, sbyte.MaxValue);

    /// <summary>The largest of the four numbers follows from the others and stays at home.</summary>
    private static void Rotation(WireWriter writer, Quaternion q)
    {
        Span<float> parts = [q.X, q.Y, q.Z, q.W];
        int largest = 0;
        for (int i = 1; i < 4; i++)
        {
            if (MathF.Abs(parts[i]) > MathF.Abs(parts[largest]))
                largest = i;
        }

        // q and -q are the same rotation; flipping makes the omitted number positive, so the
        // reader can take the positive root.
        float sign = parts[largest] < 0 ? -1 : 1;
        uint packed = (uint)largest;
        for (int i = 0; i < 4; i++)
        {
            if (i == largest)
                continue;
            float share = Math.Clamp(sign * parts[i] / LargestComponent, -1, 1);
            // Maps -1..1 to 0..1023. Three of these push the index into the top two bits.
            packed = packed << 10 | (uint)MathF.Round((share + 1) * 511.5f);
        }

        writer.UInt(packed);
    }

    private static Quaternion Rotation(ref WireReader reader)
    {
        uint packed = reader.UInt();
        int largest = (int)(packed >> 30);
        Span<float> parts = stackalloc float[4];
        float squares = 0;
        // Backwards, because the part written last lies in the lowest bits.
        for (int i = 3; i >= 0; i--)
        {
            if (i == largest)
                continue;
            parts[i] = ((packed & 1023) / 511.5f - 1) * LargestComponent;
            squares += parts[i] * parts[i];
            packed >>= 10;
        }

        // Rounding or arbitrary bits can bring the squares above 1, where the root would be NaN.
        parts[largest] = MathF.Sqrt(MathF.Max(0, 1 - squares));
        return Quaternion.Normalize(new Quaternion(parts[0], parts[1], parts[2], parts[3]));
    }
}
