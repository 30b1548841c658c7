/*
 * Shows its first child through a window and moves it by Offset along one axis. Wheel, drag,
 * ScrollTo and Reveal all end in SetOffset, which arranges the child again and asks for a repaint.
 * Movement over time happens in Tick, which the view joins through Root.AddTicker when a drag or a
 * glide begins; there a held drag comes before a glide, a glide before the pull back from an end,
 * and that before inertia. MaxOffset depends on the child's desired size, so the child must be
 * measured before offsets mean anything.
 */
using SkiaSharp;

namespace Movaria.Interface.Layout;

/// <summary>A window onto larger content: wheel, drag with inertia, and soft ends.</summary>
public class ScrollView : Element, ITicker
{
    private const float DragThreshold = 8,
        WheelStep = 84,
        Friction = 4.2f,
        EndPull = 14,
        BarWidth = 3,
        RingRoom = 12;
    private readonly bool _horizontal;
    private readonly AnimatedValue _barOpacity;
    private float _target,
        _velocity,
        _dragStart,
        _offsetAtDrag,
        _lastDragOffset;
    private bool _dragging,
        _gliding;

    public ScrollView(bool horizontal = false)
    {
        _horizontal = horizontal;
        ClipsChildren = true;
        Solid = true;
        _barOpacity = new AnimatedValue(this, 0.35f);
    }

    /// <summary>
    /// Lies between 0 and MaxOffset at rest, but may go past either end during a drag or while
    /// inertia runs out.
    /// </summary>
    public float Offset { get; private set; }
    public bool ShowsBar { get; init; } = true;

    /// <summary>Length over which content melts away at an end that has more to show.</summary>
    public float Fade { get; init; } = 28;
    public float ContentLength =>
        ChildList.Count == 0 ? 0
        : _horizontal ? ChildList[0].Desired.Width
        : ChildList[0].Desired.Height;
    public float ViewLength => _horizontal ? Bounds.Width : Bounds.Height;
    public float MaxOffset => Math.Max(0, ContentLength - ViewLength);

    protected override float Overhang => RingRoom;

    /// <summary>The ring around the control with the focus reaches over the edges, but not over an end that has more to show.</summary>
    internal override SKRect ClipArea
    {
        get
        {
            // At Offset 5 of 100 the start reaches out by 7 and the end by 0, because content is
            // still hidden there.
            var start = Math.Clamp(RingRoom - Offset, 0, RingRoom);
            var end = Math.Clamp(RingRoom - MaxOffset + Offset, 0, RingRoom);
            return _horizontal
                ? new SKRect(-start, -RingRoom, Bounds.Width + end, Bounds.Height + RingRoom)
                : new SKRect(-RingRoom, -start, Bounds.Width + RingRoom, Bounds.Height + end);
        }
    }

    public void ScrollTo(float offset, bool animated = true)
    {
        _target = Math.Clamp(offset, 0, MaxOffset);
        _velocity = 0;
        // Without a root there is nothing to tick the glide, so the view jumps straight to the
        // target.
        if (!animated || Root is null)
        {
            _gliding = false;
            SetOffset(_target);
            return;
        }
        _gliding = true;
        Root.AddTicker(this);
    }

    /// <summary>Brings a descendant into view when the focus moves to it.</summary>
    public void Reveal(Element element)
    {
        var area = element.ToLayer(element.LocalBounds);
        var view = ToLayer(LocalBounds);
        const float breathing = 16;
        // Both ends are measured from the view's own edge. The start is tested first, so an
        // element longer than the view shows its beginning if that is cut off.
        var (start, end) = _horizontal ? (area.Left - view.Left, area.Right - view.Left) : (area.Top - view.Top, area.Bottom - view.Top);
        if (start < breathing)
            ScrollTo(Offset + start - breathing);
        else if (end > ViewLength - breathing)
            ScrollTo(Offset + end - ViewLength + breathing);
    }

    protected override SKSize MeasureContent(SKSize available)
    {
        if (ChildList.Count == 0)
            return default;
        // The child gets unlimited room along the axis to report its full length, while the view
        // itself asks for no more than is available.
        var size = ChildList[0].Measure(_horizontal ? new SKSize(Unlimited, available.Height) : new SKSize(available.Width, Unlimited));
        return new SKSize(Math.Min(size.Width, available.Width), Math.Min(size.Height, available.Height));
    }

    protected override void ArrangeContent(SKRect inner)
    {
        // A new layout can shorten the content, so the old offset is brought back into range
        // before the child is placed.
        Offset = Math.Clamp(Offset, 0, MaxOffset);
        PlaceContent();
    }

    private void PlaceContent()
    {
        if (ChildList.Count == 0)
            return;
        var content = ChildList[0];
        var start = -Offset;
        content.Arrange(
            _horizontal
                ? SKRect.Create(start, 0, content.Desired.Width, Bounds.Height)
                : SKRect.Create(0, start, Bounds.Width, content.Desired.Height)
        );
    }

    protected internal override bool ClaimsDrag(SKPoint start, SKPoint now)
    {
        if (MaxOffset <= 0)
            return false;
        var (along, across) = _horizontal ? (now.X - start.X, now.Y - start.Y) : (now.Y - start.Y, now.X - start.X);
        // The drag must be longer along the axis than across it, so that a sideways swipe is left
        // to a horizontal view further up.
        return MathF.Abs(along) > DragThreshold && MathF.Abs(along) > MathF.Abs(across);
    }

    protected internal override void OnPointerDown(ref PointerEvent e)
    {
        if (MaxOffset <= 0 || e.Button != PointerButton.Primary)
            return;
        e.Handled = true;
        _dragging = true;
        _gliding = false;
        _velocity = 0;
        _dragStart = Along(e.Position);
        // Offset and finger position are kept from the press, so each move is worked out from
        // there and rounding can't build up.
        _offsetAtDrag = _lastDragOffset = Offset;
        Root?.AddTicker(this);
    }

    protected internal override void OnPointerMove(ref PointerEvent e)
    {
        if (!_dragging)
            return;
        var wanted = _offsetAtDrag + _dragStart - Along(e.Position);
        // Past the ends the content follows at a third of the finger's pace.
        var inside = Math.Clamp(wanted, 0, MaxOffset);
        // With a MaxOffset of 300, a wanted 330 becomes 310 and a wanted -30 becomes -10.
        SetOffset(inside + (wanted - inside) / 3);
    }

    protected internal override void OnPointerUp(ref PointerEvent e) => _dragging = false;

    protected internal override void OnPointerCancel() => _dragging = false;

    protected internal override void OnHover(bool inside) => _barOpacity.To(inside ? 0.8f : 0.35f, Tempo.Quick);

    protected internal override void OnWheel(ref PointerEvent e)
    {
        if (MaxOffset <= 0)
            return;
        e.Handled = true;
        // Steps add to the target of a running glide: two quick notches from 0 aim at 168, not at
        // 84 past wherever the glide has got to.
        ScrollTo((_gliding ? _target : Offset) - (_horizontal && e.Wheel.X != 0 ? e.Wheel.X : e.Wheel.Y) * WheelStep);
    }

    public bool Tick(float seconds)
    {
        // The speed below is divided by the seconds, so a tick without time is skipped but stays
        // subscribed.
        if (Root is null || seconds <= 0)
            return Root is not null;
        if (_dragging)
        {
            // Smoothed over ticks, so one jerky move doesn't set the speed of the throw; while the
            // finger rests it shrinks to 0.7 of itself each tick, and a release after a pause
            // hardly glides.
            _velocity = _velocity * 0.7f + (Offset - _lastDragOffset) / seconds * 0.3f;
            _lastDragOffset = Offset;
            return true;
        }
        if (_gliding)
        {
            // The exponential makes the pace independent of the frame rate: two half ticks leave
            // the same distance as one whole one.
            var next = _target + (Offset - _target) * MathF.Exp(-16 * seconds);
            _gliding = MathF.Abs(next - _target) > 0.3f;
            SetOffset(_gliding ? next : _target);
            return _gliding;
        }
        var inside = Math.Clamp(Offset, 0, MaxOffset);
        if (inside != Offset)
        {
            // Inertia that ran past an end is dropped here, or it would work against the pull
            // back.
            _velocity = 0;
            var next = inside + (Offset - inside) * MathF.Exp(-EndPull * seconds);
            SetOffset(MathF.Abs(next - inside) < 0.3f ? inside : next);
            return Offset != inside;
        }
        SetOffset(Offset + _velocity * seconds);
        _velocity *= MathF.Exp(-Friction * seconds);
        return MathF.Abs(_velocity) > 8;
    }

    protected override void Paint(Painter painter)
    {
        if (FadesNow)
            painter.BeginMask(ClipArea);
    }

    protected override void PaintOver(Painter painter)
    {
        if (MaxOffset <= 0)
            return;
        if (FadesNow)
            painter.EndMask(ClipArea, _horizontal, Math.Clamp(Offset, 0, Fade), Math.Clamp(MaxOffset - Offset, 0, Fade));
        if (!ShowsBar)
            return;
        // A view of 400 on content of 1600 gets a bar of 100, which at Offset 600 of 1200 sits at
        // 150. The early return above keeps both divisions from meeting zero.
        var length = Math.Max(32, ViewLength * ViewLength / ContentLength);
        var at = Math.Clamp(Offset / MaxOffset, 0, 1) * (ViewLength - length);
        var bar = _horizontal
            ? SKRect.Create(at, Bounds.Height - BarWidth, length, BarWidth)
            : SKRect.Create(Bounds.Width - BarWidth, at, BarWidth, length);
        painter.Fill(bar, Palette.Paper.WithAlpha((byte)(130 * _barOpacity.Value)), BarWidth / 2);
    }

    private bool FadesNow => Fade > 0 && MaxOffset > 0;

    private void SetOffset(float offset)
    {
        if (Offset == offset)
            return;
        Offset = offset;
        PlaceContent();
        Invalidate();
    }

    private float Along(SKPoint point) => _horizontal ? point.X : point.Y;
}
