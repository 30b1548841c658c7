/*
 * Lays children out in a line, with the same code for rows and columns: Split and Join turn width
 * and height into main and cross, along and across the line, and back. Measuring takes the
 * children of fixed length first and gives those with Grow a share of the rest. Arranging repeats
 * that sum with the real size, using the Desired sizes left by measuring, so it relies on a
 * measure having come before. Hidden children take neither room nor a gap.
 */
using SkiaSharp;

namespace Movaria.Interface.Layout;

public enum Align
{
    /// <summary>
    /// The default, being zero. A child with its own size across the line keeps that size and sits
    /// at the start.
    /// </summary>
    Stretch,
    Start,
    Center,
    End,
}

public enum Justify
{
    Start,
    Center,
    End,
    Between,
}

/// <summary>Children one after another; <see cref="Element.Grow"/> shares out what is left over.</summary>
public abstract class Stack(bool horizontal, float gap) : Element
{
    public float Gap
    {
        get;
        set
        {
            field = value;
            InvalidateLayout();
        }
    } = gap;
    public Align Align
    {
        get;
        set
        {
            field = value;
            InvalidateLayout();
        }
    }
    public Justify Justify
    {
        get;
        set
        {
            field = value;
            InvalidateLayout();
        }
    }

    protected override SKSize MeasureContent(SKSize available)
    {
        var (main, cross) = Split(available);
        float used = 0,
            grow = 0,
            widest = 0;
        var count = 0;
        foreach (var child in ChildList)
        {
            if (!child.Visible)
                continue;
            count++;
            var (marginMain, marginCross) = Margins(child);
            // The margins of growing children count as used already here, so that only their
            // lengths share the rest.
            used += marginMain;
            grow += child.Grow;
            if (child.Grow > 0)
                continue;
            var (childMain, childCross) = Split(child.Measure(Join(Math.Max(0, main - used - Gap * (count - 1)), Math.Max(0, cross - marginCross))));
            used += childMain;
            widest = Math.Max(widest, childCross + marginCross);
        }
        used += Gap * Math.Max(0, count - 1);
        if (grow == 0)
            return Join(used, widest);

        // In a scroll view the room along the line is unlimited and there is no rest to share, so
        // growing children are measured at their natural length and added up.
        var limited = main < Unlimited / 2;
        var left = Math.Max(0, main - used);
        foreach (var child in ChildList)
        {
            if (!child.Visible || child.Grow <= 0)
                continue;
            var marginCross = Margins(child).Cross;
            var (childMain, childCross) = Split(child.Measure(Join(limited ? left * child.Grow / grow : main, Math.Max(0, cross - marginCross))));
            widest = Math.Max(widest, childCross + marginCross);
            if (!limited)
                used += childMain;
        }
        // With growing children and limited room the stack claims the whole length, since they
        // will fill it.
        return Join(limited ? Math.Max(main, used) : used, widest);
    }

    protected override void ArrangeContent(SKRect inner)
    {
        var (main, cross) = Split(inner.Size);
        float used = 0,
            grow = 0;
        var count = 0;
        foreach (var child in ChildList)
        {
            if (!child.Visible)
                continue;
            count++;
            grow += child.Grow;
            used += Margins(child).Main + (child.Grow > 0 ? 0 : Split(child.Desired).Main);
        }
        used += Gap * Math.Max(0, count - 1);
        var left = Math.Max(0, main - used);
        // With 300 of room, three children of 220 in all and a Gap of 10, 60 is left and each gap
        // becomes 40.
        var gap = Gap + (Justify == Justify.Between && grow == 0 && count > 1 ? left / (count - 1) : 0);
        var at =
            grow > 0
                ? 0
                : Justify switch
                {
                    Justify.Center => left / 2,
                    Justify.End => left,
                    _ => 0,
                };
        foreach (var child in ChildList)
        {
            if (!child.Visible)
                continue;
            var (marginMain, marginCross) = Margins(child);
            var length = child.Grow > 0 ? left * child.Grow / grow : Split(child.Desired).Main;
            var room = Math.Max(0, cross - marginCross);
            // The final length may differ from the one guessed while measuring, and wrapped
            // content may need another thickness, so Desired is renewed before it is read below.
            if (child.Grow > 0)
                child.Measure(Join(length, room));
            var align = child.AlignSelf ?? Align;
            var fixedCross = horizontal ? child.Height : child.Width;
            // A fixed size may exceed the room, a natural one may not: with 50 of room and a
            // desired 80, a child fixed at 60 gets 60 and one without a fixed size gets 50.
            var thickness =
                align == Align.Stretch && float.IsNaN(fixedCross)
                    ? room
                    : Math.Min(Split(child.Desired).Cross, Math.Max(room, float.IsNaN(fixedCross) ? 0 : fixedCross));
            var aside = align switch
            {
                Align.Center => (room - thickness) / 2,
                Align.End => room - thickness,
                _ => 0,
            };
            var x = horizontal ? at + child.Margin.Left : aside + child.Margin.Left;
            var y = horizontal ? aside + child.Margin.Top : at + child.Margin.Top;
            var size = Join(length, thickness);
            child.Arrange(SKRect.Create(inner.Left + x, inner.Top + y, size.Width, size.Height));
            at += length + marginMain + gap;
        }
    }

    /// <summary>
    /// Join undoes this, so the layout code above names width and height only where a result must
    /// be an actual position.
    /// </summary>
    private (float Main, float Cross) Split(SKSize size) => horizontal ? (size.Width, size.Height) : (size.Height, size.Width);

    private SKSize Join(float main, float cross) => horizontal ? new SKSize(main, cross) : new SKSize(cross, main);

    private (float Main, float Cross) Margins(Element e) =>
        horizontal ? (e.Margin.Horizontal, e.Margin.Vertical) : (e.Margin.Vertical, e.Margin.Horizontal);
}

public sealed class Row(float gap = 0) : Stack(true, gap);

public sealed class Column(float gap = 0) : Stack(false, gap);
