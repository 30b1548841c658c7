using SkiaSharp;

namespace Movaria.Interface.Core;

public partial class Element
{
    /// <summary>Takes pointer hits for itself, so nothing below (nor the 3D world) gets them.</summary>
    public bool Solid { get; set; }
    public bool Enabled
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            InvalidateSubtree();
        }
    } = true;

    /// <summary>Looks as always but takes no input: for screens on their way out.</summary>
    public bool Inert { get; set; }

    /// <summary>For children of the overlay: while one is visible, nothing outside it gets input.</summary>
    public bool Covers { get; set; }

    /// <summary>For a child of a layer of screens or panels: keys and pad stay inside it while it is the topmost of its kind.</summary>
    public bool IsModal { get; set; }
    public virtual bool Focusable => false;

    /// <summary>While it has the focus, letters, space and backspace mean nothing else.</summary>
    public virtual bool TakesText => false;

    /// <summary>While the focus is inside, W A S D have a job of their own and don't stand in for the arrows.</summary>
    public bool UsesWasd { get; set; }
    public string? Tooltip { get; set; }

    /// <summary>True while a press must not turn into scrolling, as on a slider.</summary>
    public virtual bool KeepsPointer => false;

    protected internal virtual void OnPointerDown(ref PointerEvent e) { }

    protected internal virtual void OnPointerMove(ref PointerEvent e) { }

    protected internal virtual void OnPointerUp(ref PointerEvent e) { }

    protected internal virtual void OnPointerCancel() { }

    protected internal virtual void OnWheel(ref PointerEvent e) { }

    protected internal virtual void OnHover(bool inside) { }

    protected internal virtual void OnFocus(bool focused) { }

    /// <summary>The focus came into this part of the tree, or left it.</summary>
    protected internal virtual void OnFocusWithin(bool inside) { }

    protected internal virtual void OnKey(ref KeyEvent e) { }

    protected internal virtual void OnText(string text) { }

    /// <inheritdoc cref="UiRoot.TextEditing"/>
    protected internal virtual void OnTextEditing(string text, int caret) { }

    /// <summary>An ancestor may take over a press that has become a drag along its axis.</summary>
    protected internal virtual bool ClaimsDrag(SKPoint start, SKPoint now) => false;

    protected virtual bool Hits(SKPoint local) => LocalBounds.Contains(local);

    internal Element? HitTest(SKPoint inParent, bool disabledToo = false)
    {
        if (!Visible || Inert || !(Enabled || disabledToo))
            return null;
        var local = FromParent(inParent);
        if (ClipsChildren && !LocalBounds.Contains(local))
            return null;
        for (var i = ChildList.Count - 1; i >= 0; i--)
            if (ChildList[i].HitTest(local, disabledToo) is { } hit)
                return hit;
        return Solid && Hits(local) ? this : null;
    }
}
