using SkiaSharp;

namespace Movaria.Interface.Layout;

/// <summary>A column of a <see cref="Grid"/>: a fixed width, or a share of the rest.</summary>
public readonly record struct Track(float Size, bool IsShare)
{
    public static Track Fixed(float size) => new(size, false);

    public static Track Share(float weight = 1) => new(weight, true);
}

/// <summary>Fills rows from left to right; a row is as high as its tallest cell.</summary>
public sealed class Grid(float gap, params Track[] columns) : Element
{
    private readonly float[] _widths = new float[columns.Length];

    /// <summary>Equal columns.</summary>
    public static Grid Tiles(int columns, float gap) => new(gap, Enumerable.Repeat(Track.Share(), columns).ToArray());

    protected override SKSize MeasureContent(SKSize available)
    {
        FitColumns(available.Width);
        return new SKSize(available.Width, Flow(default, arrange: false));
    }

    protected override void ArrangeContent(SKRect inner)
    {
        FitColumns(inner.Width);
        Flow(inner, arrange: true);
    }

    private void FitColumns(float width)
    {
        float free = width - gap * (columns.Length - 1),
            shares = 0;
        foreach (var column in columns)
            if (column.IsShare)
                shares += column.Size;
            else
                free -= column.Size;
        for (var i = 0; i < columns.Length; i++)
            _widths[i] = columns[i].IsShare ? Math.Max(0, free) * columns[i].Size / shares : columns[i].Size;
    }

    private float Flow(SKRect inner, bool arrange)
    {
        float y = 0;
        for (var first = 0; first < ChildList.Count; )
        {
            var (next, height) = MeasureRow(first);
            if (arrange)
                ArrangeRow(first, next, inner.Left, inner.Top + y, height);
            y += height + gap;
            first = next;
        }
        return Math.Max(0, y - gap);
    }

    private (int Next, float Height) MeasureRow(int first)
    {
        var height = 0f;
        var column = 0;
        var index = first;
        for (; index < ChildList.Count; index++)
        {
            var child = ChildList[index];
            if (!child.Visible)
                continue;
            var span = Math.Min(child.ColumnSpan, columns.Length);
            if (column + span > columns.Length)
                break;
            var size = child.Measure(new SKSize(SpanWidth(column, span) - child.Margin.Horizontal, Unlimited));
            height = Math.Max(height, size.Height + child.Margin.Vertical);
            column += span;
        }
        return (index, height);
    }

    private void ArrangeRow(int first, int next, float x, float y, float height)
    {
        var column = 0;
        for (var index = first; index < next; index++)
        {
            var child = ChildList[index];
            if (!child.Visible)
                continue;
            var span = Math.Min(child.ColumnSpan, columns.Length);
            var width = SpanWidth(column, span);
            child.Arrange(child.Margin.Deflate(SKRect.Create(x, y, width, height)));
            x += width + gap;
            column += span;
        }
    }

    private float SpanWidth(int column, int span)
    {
        var width = gap * (span - 1);
        for (var i = 0; i < span; i++)
            width += _widths[column + i];
        return width;
    }
}
