using SkiaSharp;

namespace Movaria.Interface.Layout;

/// <summary>A long list that keeps row elements only for what is in view and hands them from row to row.</summary>
public sealed class VirtualList<TRow>(float rowHeight, Func<TRow> create, Action<TRow, int> bind, float gap = 0) : ScrollView
    where TRow : Element
{
    private readonly Dictionary<int, TRow> _shown = [];
    private readonly Stack<TRow> _spare = [];
    private readonly List<int> _leaving = [];

    public int Count
    {
        get;
        set
        {
            field = value;
            Refresh();
        }
    }

    public override float ContentLength => Math.Max(0, Count * (rowHeight + gap) - gap);

    /// <summary>Binds the visible rows again after the data behind them changed.</summary>
    public void Refresh()
    {
        foreach (var index in _shown.Keys)
            _leaving.Add(index);
        Recycle();
        InvalidateLayout();
        Invalidate();
    }

    protected override SKSize MeasureContent(SKSize available) => new(available.Width, Math.Min(available.Height, ContentLength));

    protected override void PlaceContent()
    {
        // One row more at each end, so that the focus can always move on to a neighbour.
        var pitch = rowHeight + gap;
        var first = Math.Max(0, (int)(Offset / pitch) - 1);
        var last = Math.Min(Count - 1, (int)((Offset + Bounds.Height) / pitch) + 1);
        foreach (var index in _shown.Keys)
            if (index < first || index > last)
                _leaving.Add(index);
        Recycle();
        for (var index = first; index <= last; index++)
        {
            if (!_shown.TryGetValue(index, out var row))
                _shown[index] = row = Take(index);
            row.Measure(new SKSize(Bounds.Width, rowHeight));
            row.Arrange(SKRect.Create(0, index * pitch - Offset, Bounds.Width, rowHeight));
        }
    }

    private TRow Take(int index)
    {
        if (!_spare.TryPop(out var row))
            Add(row = create());
        bind(row, index);
        row.Visible = true;
        return row;
    }

    private void Recycle()
    {
        foreach (var index in _leaving)
        {
            var row = _shown[index];
            _shown.Remove(index);
            row.Visible = false;
            _spare.Push(row);
        }
        _leaving.Clear();
    }
}
