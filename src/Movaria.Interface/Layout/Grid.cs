/*
 * Measuring and arranging share one pass over the visible children, so the height reported and the
 * places given follow from the same sums.
 */
using SkiaSharp;

namespace Movaria.Interface.Layout;

/// <summary>Fills rows of equal columns from left to right; a row is as high as its tallest cell.</summary>
public sealed class Grid : Element
{
    private readonly int _columns;
    private readonly float _gap;

    private Grid(int columns, float gap) => (_columns, _gap) = (columns, gap);

    public static Grid Tiles(int columns, float gap) => new(columns, gap);

    protected override SKSize MeasureContent(SKSize available) => new(available.Width, Flow(SKRect.Create(available), arranges: false));

    protected override void ArrangeContent(SKRect inner) => Flow(inner, arranges: true);

    /// <returns>The height of all rows.</returns>
    private float Flow(SKRect inner, bool arranges)
    {
        // The gaps between columns come off first: 320 wide with 3 columns and a gap of 10 gives
        // cells of 100.
        var width = Math.Max(0, inner.Width - _gap * (_columns - 1)) / _columns;
        var y = 0f;
        // Hidden children are dropped before the rows are cut, so they leave no holes.
        foreach (var row in ChildList.Where(child => child.Visible).Chunk(_columns))
        {
            var height = row.Max(cell => cell.Measure(new SKSize(width - cell.Margin.Horizontal, Unlimited)).Height + cell.Margin.Vertical);
            for (var i = 0; arranges && i < row.Length; i++)
                row[i].Arrange(row[i].Margin.Deflate(SKRect.Create(inner.Left + i * (width + _gap), inner.Top + y, width, height)));
            y += height + _gap;
        }
        // Takes back the gap added after the last row; without rows the result is 0.
        return Math.Max(0, y - _gap);
    }
}
