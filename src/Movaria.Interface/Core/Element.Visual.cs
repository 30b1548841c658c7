using System.Collections.Concurrent;
using System.Reflection;
using SkiaSharp;

namespace Movaria.Interface.Core;

public partial class Element
{
    /// <summary>At this opacity and below nothing is painted.</summary>
    internal const float Unseen = 0.002f;
    private AnimatedValue? _fade,
        _slideX,
        _slideY,
        _zooming;

    /// <summary>What shows in another way that it is locked can stay as clear as the rest.</summary>
    protected virtual float DisabledOpacity => 0.4f;

    public bool Visible
    {
        get;
        set
        {
            if (field == value)
                return;
            if (field)
                InvalidateSubtree();
            field = value;
            if (Parent is not null)
                Parent.InvalidateLayout();
            else
                Layer?.QueueLayout(this);
            if (value)
                InvalidateSubtree();
            else
                Root?.Forget(this);
        }
    } = true;

    public float Opacity
    {
        get;
        set => Transform(ref field, value);
    } = 1;

    /// <summary>Moves the picture of the element without touching the layout.</summary>
    public float ShiftX
    {
        get;
        set => Transform(ref field, value);
    }
    public float ShiftY
    {
        get;
        set => Transform(ref field, value);
    }
    public float Zoom
    {
        get;
        set => Transform(ref field, value);
    } = 1;

    /// <summary>Degrees, clockwise, about the middle.</summary>
    public float Turn
    {
        get;
        set => Transform(ref field, value);
    }

    public bool ClipsChildren { get; set; }

    /// <summary>Where children are seen if it <see cref="ClipsChildren"/>.</summary>
    internal virtual SKRect ClipArea => LocalBounds;

    /// <summary>
    /// Has a texture of its own, under that of its layer: it may move, zoom and fade in every frame without a repaint.
    /// Glass can't be in it. Set it before it is added.
    /// </summary>
    public bool Floats { get; init; }

    /// <summary>For what <see cref="Floats"/>: lies over the texture of its layer.</summary>
    public bool IsOnTop { get; init; }

    /// <summary>The texture of an element that <see cref="Floats"/> is out of date.</summary>
    internal bool IsStale { get; set; } = true;

    /// <summary>How far the painting reaches over the bounds: shadows and glows.</summary>
    protected virtual float Overhang => 0;

    public void FadeTo(float opacity, Motion how, float delay = 0) =>
        (_fade ??= new AnimatedValue(this, Opacity, v => Opacity = v)).From(Opacity).To(opacity, how, delay);

    public void SlideTo(float x, float y, Motion how, float delay = 0)
    {
        (_slideX ??= new AnimatedValue(this, ShiftX, v => ShiftX = v)).From(ShiftX).To(x, how, delay);
        (_slideY ??= new AnimatedValue(this, ShiftY, v => ShiftY = v)).From(ShiftY).To(y, how, delay);
    }

    public void ZoomTo(float zoom, Motion how, float delay = 0) =>
        (_zooming ??= new AnimatedValue(this, Zoom, v => Zoom = v)).From(Zoom).To(zoom, how, delay);

    /// <summary>Paints in local coordinates, before the children.</summary>
    protected virtual void Paint(Painter painter) { }

    /// <summary>Paints over the children.</summary>
    protected virtual void PaintOver(Painter painter) { }

    /// <summary>Asks for a repaint of this element alone.</summary>
    public void Invalidate()
    {
        if (Layer is not null)
            InvalidateArea(RectMath.Inflate(LocalBounds, Overhang));
    }

    /// <summary>Asks for a repaint of everything this element and its children cover right now.</summary>
    protected internal void InvalidateSubtree()
    {
        if (Layer is not null && Visible)
            InvalidateArea(Extent());
    }

    /// <summary>Asks for a repaint of a part of it, in its own coordinates.</summary>
    private protected void InvalidateArea(SKRect area)
    {
        if (Layer is null || area.IsEmpty)
            return;
        for (var e = this; e is not null; e = e.Parent)
        {
            if (!e.Visible)
                return;
            if (e.Floats)
            {
                e.IsStale = true;
                return;
            }
            if (e.ClipsChildren && e != this)
                area = RectMath.Intersect(area, e.ClipArea);
            if (area.IsEmpty)
                return;
            area = e.ToParent(area);
        }
        Layer.Dirty.Add(area);
    }

    internal SKRect Extent()
    {
        var area = RectMath.Inflate(LocalBounds, Overhang);
        if (ClipsChildren)
            return area;
        foreach (var child in ChildList)
            if (child.Visible)
                area = RectMath.Union(area, child.ToParent(child.Extent()));
        return area;
    }

    private void Transform(ref float field, float value)
    {
        if (field == value)
            return;
        if (!Floats)
            InvalidateSubtree();
        field = value;
        if (!Floats)
            InvalidateSubtree();
    }

    /// <summary>False for plain containers, which leave no mark of their own.</summary>
    internal bool PaintsItself
    {
        get
        {
            var type = GetType();
            if (!PaintingTypes.TryGetValue(type, out var paints))
                PaintingTypes[type] = paints = Overrides(type, nameof(Paint)) || Overrides(type, nameof(PaintOver));
            return paints;
        }
    }

    internal SKRect LayerExtent() => ToLayer(RectMath.Inflate(LocalBounds, Overhang));

    private static readonly ConcurrentDictionary<Type, bool> PaintingTypes = [];

    private static bool Overrides(Type type, string method) =>
        type.GetMethod(method, BindingFlags.Instance | BindingFlags.NonPublic, [typeof(Painter)])!.DeclaringType != typeof(Element);

    internal bool IsMovedOnly => Zoom == 1 && Turn == 0;

    internal SKMatrix MatrixToParent()
    {
        float cx = Bounds.Width / 2,
            cy = Bounds.Height / 2;
        var matrix = SKMatrix.CreateTranslation(Bounds.Left + ShiftX, Bounds.Top + ShiftY);
        if (IsMovedOnly)
            return matrix;
        return matrix.PreConcat(SKMatrix.CreateScale(Zoom, Zoom, cx, cy)).PreConcat(SKMatrix.CreateRotationDegrees(Turn, cx, cy));
    }

    internal SKRect ToParent(SKRect rect)
    {
        if (!IsMovedOnly)
            return MatrixToParent().MapRect(rect);
        rect.Offset(Bounds.Left + ShiftX, Bounds.Top + ShiftY);
        return rect;
    }

    internal SKPoint FromParent(SKPoint point) =>
        IsMovedOnly ? new SKPoint(point.X - Bounds.Left - ShiftX, point.Y - Bounds.Top - ShiftY)
        : MatrixToParent().TryInvert(out var inverse) ? inverse.MapPoint(point)
        : new SKPoint(-1, -1);

    public SKRect ToLayer(SKRect rect)
    {
        for (var e = this; e is not null; e = e.Parent)
            rect = e.ToParent(rect);
        return rect;
    }

    public SKPoint FromLayer(SKPoint point) => FromParent(Parent is null ? point : Parent.FromLayer(point));

    /// <summary>What <see cref="Floats"/> is painted as if it lay still.</summary>
    internal void PaintFloating(Painter painter)
    {
        Paint(painter);
        for (var i = 0; i < ChildList.Count; i++)
            ChildList[i].PaintTree(painter);
        PaintOver(painter);
    }

    /// <summary>The opacity with which it is seen, with all that its ancestors do to it; 0 while it is hidden.</summary>
    internal float SeenOpacity()
    {
        var opacity = 1f;
        for (var e = this; e is not null; e = e.Parent)
            opacity *= e.Visible ? e.Opacity : 0;
        return opacity;
    }

    internal void PaintTree(Painter painter)
    {
        if (!Visible || Opacity <= Unseen || Floats)
            return;
        var canvas = painter.Canvas;
        var before = painter.Alpha;
        canvas.Save();
        if (IsMovedOnly)
            canvas.Translate(Bounds.Left + ShiftX, Bounds.Top + ShiftY);
        else
            canvas.Concat(MatrixToParent());
        painter.Alpha *= Enabled ? Opacity : Opacity * DisabledOpacity;
        var seen = !canvas.QuickReject(RectMath.Inflate(LocalBounds, Overhang));
        if (seen)
            Paint(painter);
        if (ChildList.Count > 0 && (seen || !ClipsChildren))
        {
            if (ClipsChildren)
            {
                canvas.Save();
                canvas.ClipRect(ClipArea, SKClipOperation.Intersect, false);
            }
            for (var i = 0; i < ChildList.Count; i++)
                ChildList[i].PaintTree(painter);
            if (ClipsChildren)
                canvas.Restore();
        }
        if (seen)
            PaintOver(painter);
        painter.Alpha = before;
        canvas.Restore();
    }
}
