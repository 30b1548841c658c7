/*
 * Turns raw presses, moves, releases and wheel steps into calls on the elements of one root, with
 * a small record for each pointer id. A press is offered to the hit element and then up through
 * its parents; the first that sets Handled captures the pointer. Moves and the release then go to
 * that element until it lets go, is cancelled or loses the drag to an ancestor. Without a capture,
 * a move updates the hover and goes to the hovered element. Get creates a record on first use and
 * Leave drops it, so two fingers don't disturb each other.
 */
using SkiaSharp;

namespace Movaria.Interface.Input;

/// <summary>Follows each pointer (mouse or finger) on its own: hover, press, capture, and drags taken over by a scroll view.</summary>
public sealed class PointerRouter(UiRoot root)
{
    private sealed class Pointer
    {
        public int Id;
        public SKPoint Start;
        /// <summary>
        /// During a capture Move leaves Hovered alone, so the two can differ until Up runs the hit
        /// test again.
        /// </summary>
        public Element? Captured,
            Hovered;

        /// <summary>That of the last press; while something is captured the others don't count.</summary>
        public PointerButton Button;
    }

    private const float ClickReach = 8;

    private readonly List<Pointer> _pointers = [];

    /// <returns>True when the interface took the press; otherwise it belongs to the 3D world.</returns>
    public bool Down(int id, SKPoint position, PointerButton button = PointerButton.Primary, int clicks = 1)
    {
        var pointer = Get(id);
        // A second button pressed during a capture is swallowed here, before it can overwrite the
        // start and button that Up compares with.
        if (pointer.Captured is not null && button != pointer.Button)
            return true;
        (pointer.Start, pointer.Button) = (position, button);
        var target = root.HitTest(position);
        Hover(pointer, target);
        if (target is null && !root.TakesInput)
            return true;
        var e = new PointerEvent
        {
            Id = id,
            Position = position,
            Button = button,
            Clicks = clicks,
        };
        for (var element = target; element is not null; element = element.Parent)
        {
            element.OnPointerDown(ref e);
            if (!e.Handled)
                continue;
            pointer.Captured = element;
            break;
        }
        // The ordinary hit test passes over disabled controls, so a different result with them
        // included means that the press landed on a disabled one.
        if (button == PointerButton.Primary && root.HitTest(position, disabledToo: true) is ClickControl hit && hit != target)
            root.Play(UiCue.Denied);
        root.Focus.PointerPressed(pointer.Captured);
        // Being hit is enough to keep the press from the world, even if no element handled it.
        return target is not null;
    }

    public bool Move(int id, SKPoint position)
    {
        var pointer = Get(id);
        LetGoIfBlocked(pointer);
        var e = new PointerEvent { Id = id, Position = position };
        if (pointer.Captured is null)
        {
            Hover(pointer, root.HitTest(position));
            pointer.Hovered?.OnPointerMove(ref e);
            return pointer.Hovered is not null;
        }
        if (!pointer.Captured.KeepsPointer)
            for (var ancestor = pointer.Captured.Parent; ancestor is not null; ancestor = ancestor.Parent)
            {
                // The distance is taken from the press, not from the last move, so a slow drag
                // still adds up to a claim.
                if (!ancestor.ClaimsDrag(pointer.Start, position))
                    continue;
                // The old holder is cancelled first, so that the release can't click it. The
                // ancestor then gets a press at the start point, and the move below brings it up
                // to date: pressed at y 100 and now at 91, a scroll view moves on by 9.
                pointer.Captured.OnPointerCancel();
                pointer.Captured = ancestor;
                var press = e with { Position = pointer.Start };
                ancestor.OnPointerDown(ref press);
                break;
            }
        pointer.Captured.OnPointerMove(ref e);
        return true;
    }

    public bool Up(int id, SKPoint position, PointerButton button = PointerButton.Primary)
    {
        var pointer = Get(id);
        if (button != pointer.Button)
            return pointer.Captured is not null;
        LetGoIfBlocked(pointer);
        var captured = pointer.Captured;
        // Cleared before the call, so a handler that asks IsHeldBy or removes its element finds
        // the pointer already free.
        pointer.Captured = null;
        var e = new PointerEvent
        {
            Id = id,
            Position = position,
            Button = button,
        };
        captured?.OnPointerUp(ref e);
        Hover(pointer, root.HitTest(position));
        // A right click that no control has a use for leads back, as in most games.
        if (button == PointerButton.Secondary && captured is null && SKPoint.Distance(pointer.Start, position) < ClickReach)
            root.GoBack();
        return captured is not null;
    }

    /// <summary>A finger left the screen or the window lost the mouse.</summary>
    public void Leave(int id)
    {
        var pointer = Get(id);
        pointer.Captured?.OnPointerCancel();
        pointer.Captured = null;
        Hover(pointer, null);
        _pointers.Remove(pointer);
    }

    public bool Wheel(int id, SKPoint position, SKPoint amount)
    {
        var e = new PointerEvent
        {
            Id = id,
            Position = position,
            Wheel = amount,
        };
        var target = root.HitTest(position);
        for (var element = target; element is not null && !e.Handled; element = element.Parent)
            element.OnWheel(ref e);
        return target is not null;
    }

    public bool IsHeldBy(Element element)
    {
        foreach (var pointer in _pointers)
            if (pointer.Captured == element)
                return true;
        return false;
    }

    internal void Forget(Element gone)
    {
        foreach (var pointer in _pointers)
        {
            if (pointer.Captured?.IsInside(gone) == true)
            {
                pointer.Captured.OnPointerCancel();
                pointer.Captured = null;
            }
            if (pointer.Hovered?.IsInside(gone) == true)
                Hover(pointer, null);
        }
    }

    // A press from before the block must not become a click during it.
    private void LetGoIfBlocked(Pointer pointer)
    {
        if (pointer.Captured is not { } captured || root.Reaches(captured))
            return;
        captured.OnPointerCancel();
        pointer.Captured = null;
    }

    /// <summary>
    /// Tells only the elements whose state changes: going from one button to another in the same
    /// panel, the buttons get false and true, while the panel, which holds both, gets no call.
    /// </summary>
    private void Hover(Pointer pointer, Element? target)
    {
        var old = pointer.Hovered;
        if (old == target)
            return;
        pointer.Hovered = target;
        for (var e = old; e is not null; e = e.Parent)
            if (target?.IsInside(e) != true)
                e.OnHover(false);
        for (var e = target; e is not null; e = e.Parent)
            if (old?.IsInside(e) != true)
                e.OnHover(true);
        root.Tooltips.Watch(target);
    }

    private Pointer Get(int id)
    {
        foreach (var pointer in _pointers)
            if (pointer.Id == id)
                return pointer;
        var added = new Pointer { Id = id };
        _pointers.Add(added);
        return added;
    }
}
