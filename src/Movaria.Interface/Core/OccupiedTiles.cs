using SkiaSharp;

namespace Movaria.Interface.Core;

/// <summary>
/// Which tiles of a layer hold any picture. A driving display fills a quarter of the window, and blending the
/// empty rest over the 3D picture every frame would cost integrated graphics more than the painting.
/// </summary>
internal sealed class OccupiedTiles
{
    public const int Columns = 12,
        Rows = 8,
        MostRuns = Columns / 2 * Rows;

    private readonly bool[] _used = new bool[Columns * Rows];

    public void Update(Element content)
    {
        Array.Clear(_used);
        Mark(content, content.Bounds.Size);
    }

    /// <summary>The next run of neighbouring used tiles in a row, starting the search at <paramref name="from"/>.</summary>
    public bool TryNextRun(int from, out int start, out int length)
    {
        start = from;
        while (start < _used.Length && !_used[start])
            start++;
        length = 0;
        while (start + length < _used.Length && _used[start + length] && (length == 0 || (start + length) % Columns != 0))
            length++;
        return length > 0;
    }

    private void Mark(Element element, SKSize size)
    {
        if (!element.Visible || element.Opacity <= Element.Unseen || element.Floats)
            return;
        if (element.PaintsItself)
        {
            var area = element.LayerExtent();
            int left = Tile(area.Left, size.Width, Columns),
                right = Tile(area.Right, size.Width, Columns);
            int top = Tile(area.Top, size.Height, Rows),
                bottom = Tile(area.Bottom, size.Height, Rows);
            for (var y = top; y <= bottom; y++)
            for (var x = left; x <= right; x++)
                _used[y * Columns + x] = true;
        }
        for (var i = 0; i < element.ChildList.Count; i++)
            Mark(element.ChildList[i], size);
    }

    private static int Tile(float at, float length, int count) => Math.Clamp((int)MathF.Floor(at / length * count), 0, count - 1);
}
