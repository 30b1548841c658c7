namespace Movaria.Rendering.Materials.Painting;

/// <summary>
/// The ever smaller copies of square layers, each level after the one before. Made here and not by the driver, which
/// without a graphics card stops the picture for a second to do it.
/// </summary>
internal static class MipChain
{
    private static readonly float[] Linear = [.. Enumerable.Range(0, 256).Select(value => ToLinear(value / 255f))];

    /// <summary>Texels of all levels together.</summary>
    public static int Length(int size, int layers) => layers * (4 * size * size - 1) / 3;

    /// <param name="chain">Has the first level at its start, and room for the others.</param>
    /// <param name="isColour">Red, green and blue are sRGB, and must be averaged as light.</param>
    public static void Fill(Span<uint> chain, int size, int layers, bool isColour)
    {
        for (; size > 1; size /= 2)
        {
            var smaller = chain[(layers * size * size)..];
            int half = size / 2;
            for (int row = 0; row < layers * half; row++)
            {
                for (int x = 0, at = 2 * row * size; x < half; x++, at += 2)
                    smaller[row * half + x] = Average(chain[at], chain[at + 1], chain[at + size], chain[at + size + 1], isColour);
            }

            chain = smaller;
        }
    }

    private static uint Average(uint a, uint b, uint c, uint d, bool isColour)
    {
        uint result = 0;
        for (int shift = 0; shift < 32; shift += 8)
        {
            var (p, q, r, s) = ((byte)(a >> shift), (byte)(b >> shift), (byte)(c >> shift), (byte)(d >> shift));
            float mean = isColour && shift < 24 ? 255 * ToSrgb((Linear[p] + Linear[q] + Linear[r] + Linear[s]) / 4) : (p + q + r + s) / 4f;
            result |= (uint)MathF.Round(mean) << shift;
        }

        return result;
    }

    private static float ToLinear(float value) => value <= .04045f ? value / 12.92f : MathF.Pow((value + .055f) / 1.055f, 2.4f);

    private static float ToSrgb(float value) => value <= .0031308f ? value * 12.92f : 1.055f * MathF.Pow(value, 1 / 2.4f) - .055f;
}
