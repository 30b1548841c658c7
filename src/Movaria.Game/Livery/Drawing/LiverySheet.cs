using System.Runtime.InteropServices;
using Movaria.Rendering.Gl;
using SkiaSharp;

namespace Movaria.Game.Livery.Drawing;

/// <summary>
/// The picture of a livery with its smaller copies, for cars far away. They are made here: without a GPU the driver would
/// take longer for them than for a whole frame, and only what has changed needs new ones.
/// </summary>
public sealed class LiverySheet : IDisposable
{
    private const uint HalfOfEach = 0x7f7f7f7f;

    private readonly SKBitmap[] _levels;

    /// <summary>It starts clear.</summary>
    public LiverySheet(int size)
    {
        Size = size;
        _levels = [.. Enumerable.Range(0, BitOperations.Log2((uint)size) + 1).Select(level => LiveryPainter.NewSheet(size >> level))];
    }

    public int Size { get; }

    public SKRectI All => new(0, 0, Size, Size);

    /// <summary>Paint on it, then <see cref="Shrink"/> what was painted.</summary>
    public SKBitmap Picture => _levels[0];

    /// <summary>Brings the smaller copies up to date.</summary>
    public void Shrink(SKRectI area)
    {
        for (int level = 1; level < _levels.Length; level++)
        {
            area = Halved(area, _levels[level].Width);
            ReadOnlySpan<uint> from = MemoryMarshal.Cast<byte, uint>(_levels[level - 1].GetPixelSpan());
            var to = MemoryMarshal.Cast<byte, uint>(_levels[level].GetPixelSpan());
            int width = _levels[level].Width;
            for (int y = area.Top; y < area.Bottom; y++)
            {
                var upper = from.Slice(4 * y * width, 2 * width);
                var lower = from.Slice((4 * y + 2) * width, 2 * width);
                var row = to.Slice(y * width, width);
                for (int x = area.Left; x < area.Right; x++)
                    row[x] = MeanUp(MeanDown(upper[2 * x], lower[2 * x]), MeanDown(upper[2 * x + 1], lower[2 * x + 1]));
            }
        }
    }

    /// <summary>Sends a part of all copies.</summary>
    public void Send(GpuTexture texture, SKRectI area)
    {
        for (int level = 0; level < _levels.Length; level++)
        {
            if (level > 0)
                area = Halved(area, _levels[level].Width);
            texture.Update(level, _levels[level].GetPixelSpan(), area.Left, area.Top, area.Width, area.Height);
        }
    }

    public void Dispose()
    {
        foreach (var level in _levels)
            level.Dispose();
    }

    private static SKRectI Halved(SKRectI area, int most) =>
        new(area.Left / 2, area.Top / 2, Math.Min((area.Right + 1) / 2, most), Math.Min((area.Bottom + 1) / 2, most));

    // Of the four colour parts of two pixels at once. One rounds up and the other down, so the picture keeps its brightness.
    private static uint MeanDown(uint a, uint b) => (a & b) + (((a ^ b) >> 1) & HalfOfEach);

    private static uint MeanUp(uint a, uint b) => (a | b) - (((a ^ b) >> 1) & HalfOfEach);
}
