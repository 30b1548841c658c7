/*
 * Measures for layout and repainting: insets that shrink a rectangle, anchors that tie an element
 * to fractions of its parent, and stateless arithmetic on SKRect. Y grows downward, so an anchor
 * fraction of 1 means the right or bottom side.
 */
using SkiaSharp;

namespace Movaria.Interface.Core;

public readonly record struct Edges(float Left, float Top, float Right, float Bottom)
{
    public Edges(float all)
        : this(all, all, all, all) { }

    public Edges(float horizontal, float vertical)
        : this(horizontal, vertical, horizontal, vertical) { }

    public float Horizontal => Left + Right;
    public float Vertical => Top + Bottom;

    /// <summary>
    /// Right and bottom never fall below the new left and top, so oversized insets collapse the
    /// size to zero: a width of 10 with 8 on both sides runs from 8 to max(8, 2) = 8.
    /// </summary>
    public SKRect Deflate(SKRect rect) =>
        new(rect.Left + Left, rect.Top + Top, Math.Max(rect.Left + Left, rect.Right - Right), Math.Max(rect.Top + Top, rect.Bottom - Bottom));
}

/// <summary>
/// Where an element holds on to its parent: the two corners are fractions of the parent, the pivot says
/// which point of the element sits there. An axis whose corners differ stretches unless a size is set.
/// </summary>
public readonly record struct Anchor(float MinX, float MinY, float MaxX, float MaxY, float PivotX, float PivotY)
{
    public static readonly Anchor Fill = new(0, 0, 1, 1, 0.5f, 0.5f);
    public static readonly Anchor TopLeft = Point(0, 0);
    public static readonly Anchor Top = Point(0.5f, 0);
    public static readonly Anchor TopRight = Point(1, 0);
    public static readonly Anchor Left = Point(0, 0.5f);
    public static readonly Anchor Center = Point(0.5f, 0.5f);
    public static readonly Anchor Right = Point(1, 0.5f);
    public static readonly Anchor BottomLeft = Point(0, 1);
    public static readonly Anchor Bottom = Point(0.5f, 1);
    public static readonly Anchor BottomRight = Point(1, 1);
    /// <summary>
    /// Equal X corners keep the element's own width, while Y from 0 to 1 stretches its height.
    /// </summary>
    public static readonly Anchor LeftEdge = new(0, 0, 0, 1, 0, 0.5f);
    public static readonly Anchor RightEdge = new(1, 0, 1, 1, 1, 0.5f);
    public static readonly Anchor TopEdge = new(0, 0, 1, 0, 0.5f, 0);
    public static readonly Anchor BottomEdge = new(0, 1, 1, 1, 0.5f, 1);

    /// <summary>
    /// Pivot and corners share one fraction, so Point(1, 0) puts the element's top right corner on
    /// its parent's.
    /// </summary>
    public static Anchor Point(float x, float y) => new(x, y, x, y, x, y);
}

internal static class RectMath
{
    /// <summary>
    /// SKRect.Empty is skipped because its zeros would stretch the result to the origin.
    /// </summary>
    public static SKRect Union(SKRect a, SKRect b) =>
        a.IsEmpty ? b
        : b.IsEmpty ? a
        : new SKRect(Math.Min(a.Left, b.Left), Math.Min(a.Top, b.Top), Math.Max(a.Right, b.Right), Math.Max(a.Bottom, b.Bottom));

    public static SKRect Inflate(SKRect rect, float by) => new(rect.Left - by, rect.Top - by, rect.Right + by, rect.Bottom + by);

    public static SKRect Intersect(SKRect a, SKRect b)
    {
        var r = new SKRect(Math.Max(a.Left, b.Left), Math.Max(a.Top, b.Top), Math.Min(a.Right, b.Right), Math.Min(a.Bottom, b.Bottom));
        // Rectangles that merely touch give Empty too. Unchecked, a gap on both axes would yield a
        // positive Area from two negative sides.
        return r.Right > r.Left && r.Bottom > r.Top ? r : SKRect.Empty;
    }

    public static float Area(SKRect r) => r.Width * r.Height;
}
