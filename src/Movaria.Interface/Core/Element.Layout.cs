using SkiaSharp;

namespace Movaria.Interface.Core;

public partial class Element
{
    /// <summary>Stands for "as much as you like" where a layout has no limit on an axis.</summary>
    protected const float Unlimited = 100_000;

    private bool _needsMeasure = true,
        _needsArrange = true;
    private SKSize _lastAvailable;

    /// <summary>Size including padding, without margin; NaN lets the content or the anchor decide.</summary>
    public float Width
    {
        get;
        set => Slot(ref field, value);
    } = float.NaN;
    public float Height
    {
        get;
        set => Slot(ref field, value);
    } = float.NaN;
    public float MinWidth
    {
        get;
        set => Slot(ref field, value);
    }
    public float MinHeight
    {
        get;
        set => Slot(ref field, value);
    }
    public float MaxWidth
    {
        get;
        set => Slot(ref field, value);
    } = Unlimited;
    public float MaxHeight
    {
        get;
        set => Slot(ref field, value);
    } = Unlimited;
    public Edges Margin
    {
        get;
        set => Slot(ref field, value);
    }
    public Edges Padding
    {
        get;
        set => Slot(ref field, value);
    }
    public Anchor Anchor
    {
        get;
        set => Slot(ref field, value);
    } = Anchor.Fill;

    /// <summary>Share of the space left over in a row or column.</summary>
    public float Grow
    {
        get;
        set => Slot(ref field, value);
    }

    /// <summary>Overrides the cross alignment of the row or column around it.</summary>
    public Align? AlignSelf
    {
        get;
        set => Slot(ref field, value);
    }

    public SKSize Desired { get; private set; }

    /// <summary>Place inside the parent after layout.</summary>
    public SKRect Bounds { get; private set; }
    public SKRect LocalBounds => new(0, 0, Bounds.Width, Bounds.Height);

    /// <summary>The content wants another size. A fixed size stops the news here, which keeps HUD updates cheap.</summary>
    public void InvalidateLayout()
    {
        _needsMeasure = true;
        if (!float.IsNaN(Width) && !float.IsNaN(Height) && Layer is not null)
            Layer.QueueLayout(this);
        else if (Parent is not null)
            Parent.InvalidateLayout();
        else
            Layer?.QueueLayout(this);
    }

    private void Slot<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        _needsMeasure = true;
        if (Parent is not null)
            Parent.InvalidateLayout();
        else
            Layer?.QueueLayout(this);
    }

    public SKSize Measure(SKSize available)
    {
        if (!_needsMeasure && available == _lastAvailable)
            return Desired;
        _lastAvailable = available;
        _needsMeasure = false;
        _needsArrange = true;
        var width = Math.Min(float.IsNaN(Width) ? available.Width : Width, MaxWidth);
        var height = Math.Min(float.IsNaN(Height) ? available.Height : Height, MaxHeight);
        var content = MeasureContent(new SKSize(Math.Max(0, width - Padding.Horizontal), Math.Max(0, height - Padding.Vertical)));
        return Desired = new SKSize(
            float.IsNaN(Width) ? Math.Clamp(content.Width + Padding.Horizontal, MinWidth, Math.Max(MinWidth, MaxWidth)) : Width,
            float.IsNaN(Height) ? Math.Clamp(content.Height + Padding.Vertical, MinHeight, Math.Max(MinHeight, MaxHeight)) : Height
        );
    }

    public void Arrange(SKRect rect)
    {
        var moved = rect != Bounds;
        var resized = rect.Size != Bounds.Size;
        if (moved)
        {
            InvalidateSubtree();
            Bounds = rect;
        }
        if (_needsArrange || resized)
        {
            _needsArrange = false;
            ArrangeContent(Padding.Deflate(LocalBounds));
        }
        if (moved)
            InvalidateSubtree();
    }

    internal void RunQueuedLayout()
    {
        if (!_needsMeasure)
            return;
        Measure(_lastAvailable == default ? Bounds.Size : _lastAvailable);
        Arrange(Bounds);
    }

    protected virtual SKSize MeasureContent(SKSize available)
    {
        float width = 0,
            height = 0;
        foreach (var child in ChildList)
        {
            if (!child.Visible)
                continue;
            var size = child.Measure(Shrink(available, child.Margin));
            width = Math.Max(width, size.Width + child.Margin.Horizontal);
            height = Math.Max(height, size.Height + child.Margin.Vertical);
        }
        return new SKSize(width, height);
    }

    protected virtual void ArrangeContent(SKRect inner)
    {
        foreach (var child in ChildList)
            if (child.Visible)
                ArrangeByAnchor(child, inner);
    }

    protected static SKSize Shrink(SKSize size, Edges by) => new(Math.Max(0, size.Width - by.Horizontal), Math.Max(0, size.Height - by.Vertical));

    protected static void ArrangeByAnchor(Element child, SKRect inner)
    {
        var a = child.Anchor;
        child.Measure(Shrink(inner.Size, child.Margin));
        var (x, width) = Axis(
            inner.Left,
            inner.Width,
            a.MinX,
            a.MaxX,
            a.PivotX,
            child.Margin.Left,
            child.Margin.Right,
            child.Width,
            child.Desired.Width,
            child.MaxWidth
        );
        var (y, height) = Axis(
            inner.Top,
            inner.Height,
            a.MinY,
            a.MaxY,
            a.PivotY,
            child.Margin.Top,
            child.Margin.Bottom,
            child.Height,
            child.Desired.Height,
            child.MaxHeight
        );
        child.Arrange(SKRect.Create(x, y, width, height));
    }

    private static (float Start, float Length) Axis(
        float start,
        float length,
        float min,
        float max,
        float pivot,
        float before,
        float after,
        float fixedSize,
        float desired,
        float limit
    )
    {
        var stretched = length * (max - min) - before - after;
        if (min != max && float.IsNaN(fixedSize) && stretched <= limit)
            return (start + length * min + before, Math.Max(0, stretched));
        var size = min != max ? Math.Min(limit, float.IsNaN(fixedSize) ? stretched : fixedSize) : desired;
        return (start + length * (min + (max - min) * pivot) - size * pivot + before * (1 - pivot) - after * pivot, size);
    }
}
