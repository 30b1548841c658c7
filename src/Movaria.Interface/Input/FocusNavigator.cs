using SkiaSharp;

namespace Movaria.Interface.Input;

/// <summary>Moves the focus for keyboard and gamepad: to the nearest control in the pressed direction.</summary>
public sealed class FocusNavigator(UiRoot root)
{
    private readonly List<Element> _candidates = [];

    public Element? Current { get; private set; }

    /// <summary>The ring is drawn until the player presses with a pointer, and again for keys and pad.</summary>
    public bool RingVisible { get; private set; } = true;

    /// <summary>The element with the focus, unless input is kept from it.</summary>
    internal Element? Listener => Current is { } current && root.Reaches(current) ? current : null;

    /// <summary>See <see cref="Element.UsesWasd"/>.</summary>
    public bool IsWasdTaken
    {
        get
        {
            for (var e = Listener; e is not null; e = e.Parent)
                if (e.UsesWasd)
                    return true;
            return false;
        }
    }

    /// <summary>Whether the player types with a gamepad, on the keyboard on the screen.</summary>
    public bool TypesOnScreen => root.InputScope is ScreenKeyboard;

    /// <summary>Moves the focus and leaves the ring as it is.</summary>
    public void Give(Element? element) => Set(element, RingVisible);

    /// <summary>The player has stepped there with a key or the gamepad.</summary>
    public void StepTo(Element element)
    {
        if (element != Current)
            root.Play(UiCue.Hover);
        Set(element);
    }

    public void Set(Element? element, bool showRing = true)
    {
        // Players without a pointer get the tooltip of the control that has the focus.
        if (showRing || RingVisible)
            root.Tooltips.Watch(showRing ? element : null);
        var sameRing = RingVisible == showRing;
        RingVisible = showRing;
        if (Current == element)
        {
            if (!sameRing)
                element?.OnFocus(true);
            return;
        }
        var old = Current;
        Current = element;
        old?.OnFocus(false);
        element?.OnFocus(true);
        for (var e = old; e is not null; e = e.Parent)
            if (element?.IsInside(e) != true)
                e.OnFocusWithin(false);
        for (var e = element; e is not null; e = e.Parent)
            if (old?.IsInside(e) != true)
                e.OnFocusWithin(true);
        for (var e = element?.Parent; e is not null; e = e.Parent)
            if (e is ScrollView scroll)
                scroll.Reveal(element!);
    }

    /// <summary>Moves up or down within a part of the tree, though something outside may be nearer. False if there is nothing.</summary>
    public bool TryStepWithin(Element part, UiKey key)
    {
        if (Current is null || key is not (UiKey.Up or UiKey.Down) || Nearest(part, 0, key == UiKey.Up ? -1 : 1) is not { } next)
            return false;
        StepTo(next);
        return true;
    }

    /// <summary>The first control in a part of the tree that can take the focus.</summary>
    public Element? FirstIn(Element part)
    {
        var first = Candidates(part).FirstOrDefault();
        // Among several options the chosen one gets the focus, so that pressing Enter once too often changes nothing.
        for (var e = first; e is not null && e != part.Parent; e = e.Parent)
            if (e is Choice choice)
                return choice.Chosen;
        return first;
    }

    public void Key(KeyEvent e)
    {
        if (!root.Reaches(root.InputScope))
            return;
        if (e.Key == UiKey.Enter)
        {
            if (Current is not { TakesText: true } && root.TakesEnter())
                return;
            e.Key = UiKey.Accept;
        }
        if (e.Key == UiKey.Start && !TypesOnScreen)
            e.Key = UiKey.Back;
        if (e.Key == UiKey.Accept)
            Set(Current);
        for (var element = Listener; element is not null && !e.Handled; element = element.Parent)
            element.OnKey(ref e);
        if (e.Handled)
            return;
        switch (e.Key)
        {
            case UiKey.Left:
                Move(-1, 0);
                break;
            case UiKey.Right:
                Move(1, 0);
                break;
            case UiKey.Up:
                Move(0, -1);
                break;
            case UiKey.Down:
                Move(0, 1);
                break;
            case UiKey.Next:
                Step(1);
                break;
            case UiKey.Previous:
                Step(-1);
                break;
            case UiKey.Back:
                root.GoBack();
                break;
        }
    }

    internal void PointerPressed(Element? taken)
    {
        while (taken is { Focusable: false })
            taken = taken.Parent;
        // A press on free ground ends typing, but leaves a menu its place.
        Set(taken ?? (Current is { TakesText: true } ? null : Current), showRing: false);
    }

    private void Move(int dx, int dy)
    {
        if (Current is null || !Current.IsInside(root.InputScope))
        {
            Step(1);
            return;
        }
        StepTo(Nearest(root.InputScope, dx, dy) ?? Current);
    }

    private Element? Nearest(Element part, int dx, int dy)
    {
        var from = Current!.ToLayer(Current.LocalBounds);
        Element? best = null;
        var bestScore = float.MaxValue;
        foreach (var candidate in Candidates(part))
        {
            if (candidate == Current)
                continue;
            var to = candidate.ToLayer(candidate.LocalBounds);
            // Distance along the direction between facing edges, and how far the spans miss each other sideways.
            var ahead = dx != 0 ? (to.MidX - from.MidX) * dx : (to.MidY - from.MidY) * dy;
            var gap =
                dx > 0 ? to.Left - from.Right
                : dx < 0 ? from.Left - to.Right
                : dy > 0 ? to.Top - from.Bottom
                : from.Top - to.Bottom;
            if (ahead <= 1 || gap < -4 || IsScrolledAway(candidate, to))
                continue;
            var aside = dx != 0 ? Miss(from.Top, from.Bottom, to.Top, to.Bottom) : Miss(from.Left, from.Right, to.Left, to.Right);
            // Skips what lies much farther to the side than ahead, so that one press never crosses the whole screen. Another
            // key leads there.
            if (aside > 2 * (Math.Max(0, gap) + (dx != 0 ? from.Height : from.Width)))
                continue;
            var offset = dx != 0 ? MathF.Abs(to.MidY - from.MidY) : MathF.Abs(to.MidX - from.MidX);
            var score = Math.Max(0, gap) + aside * 3 + offset * 0.1f;
            if (score < bestScore)
                (best, bestScore) = (candidate, score);
        }
        return best;
    }

    /// <summary>Only steps within a list reach what it doesn't show: its place there may seem to be beside the control with the focus.</summary>
    private bool IsScrolledAway(Element candidate, SKRect area)
    {
        for (var e = candidate.Parent; e is not null; e = e.Parent)
            if (e is ScrollView view && !Current!.IsInside(view) && !view.ToLayer(view.LocalBounds).IntersectsWith(area))
                return true;
        return false;
    }

    private void Step(int by)
    {
        if (Candidates(root.InputScope) is not { Count: > 0 } all)
            return;
        var index = Current is null ? -1 : all.IndexOf(Current);
        StepTo(index < 0 ? all[by > 0 ? 0 : ^1] : all[(index + by + all.Count) % all.Count]);
    }

    private List<Element> Candidates(Element part)
    {
        _candidates.Clear();
        Collect(part);
        return _candidates;
    }

    private void Collect(Element element)
    {
        if (!element.Visible || !element.Enabled || element.Inert)
            return;
        if (element.Focusable)
            _candidates.Add(element);
        foreach (var child in element.ChildList)
            Collect(child);
    }

    private static float Miss(float a0, float a1, float b0, float b1) => Math.Max(0, Math.Max(b0 - a1, a0 - b1));
}
