/*
 * Lets a screen be written as one nested expression. Each method sets something on the element it
 * is given and returns that same element, not a copy, and the generic ones keep its concrete type
 * so that more specific setters can follow. The calls run in the order written, so where two of
 * them set the same property, the later one wins.
 */
namespace Movaria.Interface.Layout;

/// <summary>
/// Chained setters: a screen reads from the outside in, like markup, but the compiler checks it and
/// "go to definition" works.
/// </summary>
public static class Fluent
{
    /// <summary>
    /// Runs any code on the element in the middle of a chain, for settings that have no method
    /// here.
    /// </summary>
    public static T With<T>(this T e, Action<T> set)
        where T : Element
    {
        set(e);
        return e;
    }

    /// <summary>Children after an object initialiser, which C# does not let share its braces with them.</summary>
    public static T Holding<T>(this T e, params ReadOnlySpan<Element?> children)
        where T : Element
    {
        // Nothing is filtered here: a null from a conditional child is handed on to Add as it is.
        foreach (var child in children)
            e.Add(child);
        return e;
    }

    public static T Named<T>(this T e, string name)
        where T : Element
    {
        e.Name = name;
        return e;
    }

    public static T Size<T>(this T e, float width, float height)
        where T : Element
    {
        e.Width = width;
        e.Height = height;
        return e;
    }

    /// <summary>
    /// A set width also keeps a Column from stretching the element, as Stack stretches only where
    /// the size across its axis is NaN.
    /// </summary>
    public static T Wide<T>(this T e, float width)
        where T : Element
    {
        e.Width = width;
        return e;
    }

    public static T High<T>(this T e, float height)
        where T : Element
    {
        e.Height = height;
        return e;
    }

    /// <summary>
    /// Leaving out the height still writes MaxHeight, so an earlier, lower limit is replaced by
    /// 100,000.
    /// </summary>
    public static T AtMost<T>(this T e, float width, float height = 100_000)
        where T : Element
    {
        e.MaxWidth = width;
        e.MaxHeight = height;
        return e;
    }

    public static T Pad<T>(this T e, float all)
        where T : Element
    {
        e.Padding = new Edges(all);
        return e;
    }

    public static T Pad<T>(this T e, float horizontal, float vertical)
        where T : Element
    {
        e.Padding = new Edges(horizontal, vertical);
        return e;
    }

    public static T Pad<T>(this T e, float left, float top, float right, float bottom)
        where T : Element
    {
        e.Padding = new Edges(left, top, right, bottom);
        return e;
    }

    /// <summary>
    /// Replaces the whole margin: Gap(left: 8).Gap(top: 4) ends with a left margin of 0.
    /// </summary>
    public static T Gap<T>(this T e, float left = 0, float top = 0, float right = 0, float bottom = 0)
        where T : Element
    {
        e.Margin = new Edges(left, top, right, bottom);
        return e;
    }

    /// <summary>
    /// The offsets are stored as the margin, so a Gap later in the chain overwrites them.
    /// </summary>
    public static T Pin<T>(this T e, Anchor anchor, float left = 0, float top = 0, float right = 0, float bottom = 0)
        where T : Element
    {
        e.Anchor = anchor;
        e.Margin = new Edges(left, top, right, bottom);
        return e;
    }

    /// <summary>
    /// Shares are relative to those of the siblings: with 90 left over, shares of 1 and 2 get 30
    /// and 60 in a Stack.
    /// </summary>
    public static T Grows<T>(this T e, float share = 1)
        where T : Element
    {
        e.Grow = share;
        return e;
    }

    /// <summary>
    /// Overrides, for this element alone, the alignment that its stack gives to the children.
    /// </summary>
    public static T Aligned<T>(this T e, Align align)
        where T : Element
    {
        e.AlignSelf = align;
        return e;
    }

    public static T Hint<T>(this T e, string tooltip)
        where T : Element
    {
        e.Tooltip = tooltip;
        return e;
    }

    public static T Disabled<T>(this T e, bool disabled = true)
        where T : Element
    {
        e.Enabled = !disabled;
        return e;
    }

    /// <summary>How a row or column places its children across and along its axis.</summary>
    public static T Packs<T>(this T stack, Align align, Justify justify = Justify.Start)
        where T : Stack
    {
        stack.Align = align;
        stack.Justify = justify;
        return stack;
    }

    public static Label Wraps(this Label label, int lines = 0)
    {
        label.Lines = lines;
        return label;
    }

    public static Label Marked(this Label label)
    {
        label.Rich = true;
        return label;
    }

    public static Label Shrinking(this Label label)
    {
        label.Shrinks = true;
        return label;
    }

    public static Label Centered(this Label label)
    {
        label.Align = TextAlign.Center;
        return label;
    }

    public static Label RightAligned(this Label label)
    {
        label.Align = TextAlign.Right;
        return label;
    }

    /// <summary>
    /// Adds a handler and keeps the earlier ones, so calling it twice runs both actions.
    /// </summary>
    public static T OnClick<T>(this T control, Action action)
        where T : ClickControl
    {
        control.Clicked += action;
        return control;
    }

    public static Icon Icon(this Symbol kind, float size, SkiaSharp.SKColor? color = null) => new(kind, size, color);
}
