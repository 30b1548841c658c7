using SkiaSharp;

namespace Movaria.Interface.Core;

/// <summary>A handful of rectangles to repaint. Neighbours are merged when that repaints little extra.</summary>
public sealed class DirtyRegion
{
    private const int Capacity = 8;
    private readonly SKRect[] _areas = new SKRect[Capacity];

    public int Count { get; private set; }
    public SKRect this[int index] => _areas[index];

    public void Clear() => Count = 0;

    public void Add(SKRect area)
    {
        if (area.IsEmpty)
            return;
        var best = -1;
        var leastWaste = float.MaxValue;
        for (var i = 0; i < Count; i++)
        {
            var waste = RectMath.Area(RectMath.Union(_areas[i], area)) - RectMath.Area(_areas[i]) - RectMath.Area(area);
            if (waste < leastWaste)
                (best, leastWaste) = (i, waste);
        }
        // Overlapping areas have a negative waste, so they merge here too.
        if (best >= 0 && (leastWaste < 4096 || Count == Capacity))
        {
            var merged = RectMath.Union(_areas[best], area);
            _areas[best] = _areas[--Count];
            Add(merged);
        }
        else
            _areas[Count++] = area;
    }
}
