/*
 * Keeps its pages on top of each other and spreads them by shifting each one sideways. The shift
 * combines an animated position, counted in pages, with the current drag, counted in layout units;
 * Place is the one spot where both meet. Buttons and drags end in Select, which moves the position
 * and reports a changed page.
 */
using SkiaSharp;

namespace Movaria.Interface.Controls;

/// <summary>Pages side by side, one in view; arrows, drag and keys turn them and they settle on a spring.</summary>
public sealed class Carousel : Element
{
    private const float TurnDistance = 60;
    private readonly AnimatedValue _position;
    private readonly Element _pages = new();
    private float _dragStart,
        _dragged;
    private bool _dragging;

    public Carousel(params Element[] items)
    {
        ClipsChildren = true;
        Solid = true;
        // The callback replaces the default repaint: each step of the glide must shift the pages
        // anew.
        _position = new AnimatedValue(this, 0, _ => Place());
        foreach (var item in items)
            _pages.Add(item);
        Add(_pages);
        Add(new Button("", ButtonKind.Quiet, Symbol.ChevronLeft).OnClick(() => TurnPage(-1)).Pin(Anchor.Left, left: 8));
        Add(new Button("", ButtonKind.Quiet, Symbol.ChevronRight).OnClick(() => TurnPage(1)).Pin(Anchor.Right, right: 8));
    }

    public int Selected { get; private set; }
    public event Action<int>? Changed;

    public void Select(int index, bool notify = true)
    {
        index = Math.Clamp(index, 0, _pages.Children.Count - 1);
        // Comes before the check for an unchanged index, so that a drag too short to turn the page
        // still glides back. At least one page is needed, as Clamp throws when its maximum is
        // below its minimum.
        _position.To(index, Tempo.Panel);
        if (index == Selected)
            return;
        Selected = index;
        if (notify)
            Changed?.Invoke(index);
    }

    /// <summary>
    /// Wraps at both ends: with 3 pages, back from 0 gives (0 - 1 + 3) % 3 = 2. Drags do not wrap,
    /// since Select clamps.
    /// </summary>
    private void TurnPage(int by) => Select((Selected + by + _pages.Children.Count) % _pages.Children.Count);

    protected override void ArrangeContent(SKRect inner)
    {
        base.ArrangeContent(inner);
        Place();
    }

    protected internal override bool ClaimsDrag(SKPoint start, SKPoint now) =>
        MathF.Abs(now.X - start.X) > 8 && MathF.Abs(now.X - start.X) > MathF.Abs(now.Y - start.Y);

    protected internal override void OnPointerDown(ref PointerEvent e)
    {
        e.Handled = _dragging = true;
        _dragStart = e.Position.X;
        _dragged = 0;
    }

    protected internal override void OnPointerMove(ref PointerEvent e)
    {
        if (!_dragging)
            return;
        _dragged = e.Position.X - _dragStart;
        Place();
    }

    protected internal override void OnPointerUp(ref PointerEvent e)
    {
        _dragging = false;
        var turn =
            _dragged < -TurnDistance ? 1
            : _dragged > TurnDistance ? -1
            : 0;
        // Turns the drag into pages so that the glide starts where the finger let go: at width
        // 400, a drag of -100 from page 0 gives position 0.25.
        _position.Jump(_position.Value - _dragged / Math.Max(1, Bounds.Width));
        _dragged = 0;
        Select(Selected + turn);
    }

    protected internal override void OnPointerCancel()
    {
        _dragging = false;
        _dragged = 0;
        Place();
    }

    private void Place()
    {
        for (var i = 0; i < _pages.Children.Count; i++)
            _pages.Children[i].ShiftX = (i - _position.Value) * Bounds.Width + _dragged;
    }
}
